namespace Parlour;

/// <summary>
/// Shows what falls or hangs in the lobby under the theme in force. It is away while the player is among modes and stages or
/// plays.
/// </summary>
public sealed class GameThemeEffectManager : SceneObject
{
    static readonly Dictionary<GameTheme, string> DIC_EFFECT_PATH = new() { [GameTheme.CHRISTMAS] = "Prefabs/FX/snow_FX" };

    Component? _goEffect;

    public void ChangeThemeEffect()
    {
        _goEffect?.Dispose();
        _goEffect = null;
        if (DIC_EFFECT_PATH.TryGetValue(CharModel.inst.gameTheme, out var path))
            AssetManager.LoadPrefab<Component>(path, effect => _goEffect = effect);
    }

    protected override void Started()
    {
        ChangeThemeEffect();
        Message.AddListener(MsgType.SHOW_GAME_THEME_EFFECT, OnShowThemeEffect);
        Message.AddListener(MsgType.HIDE_GAME_THEME_EFFECT, OnHideThemeEffect);
        CharModel.inst.AddListener(CharEvent.GAME_THEME_CHANGE, OnGameThemeChange);
    }

    protected override void Destroyed()
    {
        Message.RemoveOwner(this);
        CharModel.inst.RemoveListener(CharEvent.GAME_THEME_CHANGE, OnGameThemeChange);
        _goEffect?.Dispose();
    }

    void OnShowThemeEffect(object? param) => Show(true);
    void OnHideThemeEffect(object? param) => Show(false);
    void OnGameThemeChange(object? param) => ChangeThemeEffect();

    void Show(bool shown)
    {
        if (_goEffect != null)
            _goEffect.Visible = shown;
    }
}
