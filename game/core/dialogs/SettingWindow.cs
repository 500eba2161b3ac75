using Parlour.UI.Common;

namespace Parlour;

/// <summary>The player's choices: sound, language and theme. Each is stored by its owner as soon as it is made.</summary>
public sealed class SettingWindow : CoinBackWindow
{
    UISettingBtnFrame rows = null!;

    protected override void OnInit()
    {
        base.OnInit();
        rows = ((UISettingWindow)ContentPane!).frmBtn;
        _modalBG.txtTitle.Text = GameText.COMMON_8;

        // The tabs below lead away from here.
        HideBack();
        rows.barLangue.txtLangue.Text = LangueDef.GetLangueName(LangueModel.inst.langueCode);
        rows.frmGameTheme.Init();
        UpdateSoundState(null);
        rows.barSound.Click.Add(SoundTool.inst.SwitchMute);
        rows.barLangue.Click.Add(OnLangueClick);
        rows.barNotification.Click.Add(NotificationCenter.inst.SwitchNotification);
        SoundTool.inst.AddListener(SoundEvent.MUTE_UPDATE, UpdateSoundState);
    }

    protected override void OnDispose()
    {
        SoundTool.inst.RemoveListener(SoundEvent.MUTE_UPDATE, UpdateSoundState);
        base.OnDispose();
    }

    void UpdateSoundState(object? _) => rows.barSound.ctrlState.SelectedPage = SoundTool.inst.IsMute() ? "CLOSE" : "OPEN";

    static void OnLangueClick() => WindowManager.Open(WindowId.LANGUE);
}
