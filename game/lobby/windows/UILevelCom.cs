namespace Parlour.UI.Lobby;

/// <summary>The player's level with the way to the next one. It follows the player's record by itself.</summary>
public partial class UILevelCom
{
    CharModel _model = null!;

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        _model = CharModel.inst;
        _model.AddListener(CharEvent.EXP_UPDATE, OnUpdate);
        _model.AddListener(CharEvent.LEVEL_UPDATE, OnUpdate);
        UpdateInfo();
    }

    protected override void OnDispose()
    {
        _model.RemoveListener(CharEvent.EXP_UPDATE, OnUpdate);
        _model.RemoveListener(CharEvent.LEVEL_UPDATE, OnUpdate);
        base.OnDispose();
    }

    public void UpdateInfo()
    {
        lblLv.Text = _model.level.ToString();
        pgExp.Max = _model.dicLevelData.GetValueOrDefault(_model.level.ToString())?.exp ?? 0;
        // The bar hides by itself where there is nothing to show.
        pgExp.Value = _model.exp;
    }

    void OnUpdate(object? param) => UpdateInfo();
}
