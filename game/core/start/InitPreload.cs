using System.Globalization;

namespace Parlour;

/// <summary>Begins the puzzle side, at the start and again after a change of language: its texts, then its first window.</summary>
public sealed class InitPreload : SceneObject
{
    /// <summary>How often the game was started.</summary>
    public static int CoutToPlayGame
    {
        get => App.Store.Int(PrefsDef.COUT_TO_PLAY);
        set => App.Store.Set(PrefsDef.COUT_TO_PLAY, value);
    }

    protected override void Created() => LangueModel.inst.Init();

    protected override void Started()
    {
        WindowManager.Open(WindowId.PRELOAD);
        if (!WindowManager.Opened(WindowId.PRELOAD))
        {
            Trouble.End();
            return;
        }
        if (CoutToPlayGame == 0)
            App.Store.Set(PrefsDef.IS_WELCOME_DUE, 1);
        // The splash greets first. Whoever is about to hear that nothing can be kept needs no praise of the data folder.
        if (App.Store.Has(PrefsDef.IS_WELCOME_DUE) && (App.Store.Folder != null || App.Notices.Count == 0))
            Message.AddListener(MsgType.PRELOAD_FINISH, Welcome);
        var count = ++CoutToPlayGame;
        Analytics.LogEvent("PLayGame", "Count", count.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>It comes with the hub: later it would take a press that was meant for a game.</summary>
    static void Welcome(object? _)
    {
        Message.RemoveListener(MsgType.PRELOAD_FINISH, Welcome);
        PrivacyPanel.Show();
    }
}
