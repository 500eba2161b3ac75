using Parlour.UI.Lobby;

namespace Parlour;

/// <summary>
/// Shows what falls over the lobby's table under some themes. It is away while the player is among modes and stages or plays,
/// and ends with the lobby's window.
/// </summary>
public sealed class GameThemeEffectManager : SceneObject
{
    static readonly Dictionary<GameTheme, Func<Component>> Effects = new() { [GameTheme.CHRISTMAS] = UISnowEffect.CreateInstance };

    Component? _goEffect;

    public void ChangeThemeEffect()
    {
        _goEffect?.Dispose();
        _goEffect = null;
        if (WindowManager.Get(WindowId.LOBBY)?.ContentPane is { } lobby && Effects.TryGetValue(CharModel.inst.gameTheme, out var make))
            _goEffect = lobby.AddChild(make());
    }

    protected override void Started()
    {
        ChangeThemeEffect();
        Message.AddListener(MsgType.LOBBY_SHOW, OnChange, this);
        Message.AddListener(MsgType.SHOW_GAME_THEME_EFFECT, OnShowThemeEffect, this);
        Message.AddListener(MsgType.HIDE_GAME_THEME_EFFECT, OnHideThemeEffect, this);
        CharModel.inst.AddListener(CharEvent.GAME_THEME_CHANGE, OnChange);
    }

    protected override void Destroyed()
    {
        Message.RemoveOwner(this);
        CharModel.inst.RemoveListener(CharEvent.GAME_THEME_CHANGE, OnChange);
        _goEffect?.Dispose();
    }

    void OnChange(object? param) => ChangeThemeEffect();
    void OnShowThemeEffect(object? param) => Show(true);
    void OnHideThemeEffect(object? param) => Show(false);

    void Show(bool shown)
    {
        if (_goEffect != null)
            _goEffect.Visible = shown;
    }
}
