/*
 * Offers to resume, to switch the sound, or to leave for the stages or the lobby, in colours that
 * suit the current game. OnInit fills the panel, connects the buttons and announces the menu;
 * OnDispose announces its end. The sound icons follow SoundTool's event rather than the click, so
 * they show the state that SoundTool reports.
 */
using Parlour.UI.Common;

namespace Parlour;

/// <summary>The pause menu of the play screens. It tells them when it comes and goes, so that clocks rest meanwhile.</summary>
public sealed class MenuWindow : WindowExtend
{
    UIMenuFrame _frmMenu = null!;

    public MenuWindow() => Modal = true;

    protected override void OnInit()
    {
        base.OnInit();
        CloseOnBack();
        _frmMenu = (UIMenuFrame)ContentPane!;
        _frmMenu.jinchang.Play();
        // The event reports only later changes, so the first state is read here.
        UpdateSoundState(null);

        SetColor(GameSltInfo.name switch
        {
            GameName.ONE_LINE => "green",
            GameName.COLOR_FILL => "red",
            GameName.PLUMBER => "plumber",
            _ => "blue",
        });

        _frmMenu.btnResume.Click.Add(CloseSelf);
        _frmMenu.frmBg.btnClose.Click.Add(CloseSelf);
        _frmMenu.btnSound.Click.Add(SoundTool.inst.SwitchMute);
        _frmMenu.btnLevelSelect.Click.Add(LobbyUtils.BackToStage);
        _frmMenu.btnHome.Click.Add(LobbyUtils.BackToLobby);
        SoundTool.inst.AddListener(SoundEvent.MUTE_UPDATE, UpdateSoundState);
        Message.Send(MsgType.MENU_OPEN);
    }

    /// <summary>
    /// Sent on disposal rather than by the buttons, so the message doesn't depend on which of them
    /// ended the menu. The listener must go as well, or SoundTool would call into a disposed panel.
    /// </summary>
    protected override void OnDispose()
    {
        Message.Send(MsgType.MENU_CLOSE);
        SoundTool.inst.RemoveListener(SoundEvent.MUTE_UPDATE, UpdateSoundState);
        base.OnDispose();
    }

    void CloseSelf() => WindowManager.Close(windowId);

    void UpdateSoundState(object? _)
    {
        _frmMenu.btnSound.icon_sound_close.Visible = SoundTool.inst.IsMute();
        _frmMenu.btnSound.icon_sound_open.Visible = !SoundTool.inst.IsMute();
    }

    /// <summary>
    /// Colours the background and those select buttons that are direct children of the frame;
    /// nested ones aren't reached.
    /// </summary>
    void SetColor(string page)
    {
        _frmMenu.frmBg.ctrlState.SelectedPage = page;
        foreach (var button in _frmMenu.Children.OfType<UIBtnMenuSelect>())
            button.btnSelect.colorType.SelectedPage = page;
    }
}
