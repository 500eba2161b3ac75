using Parlour.UI.Preload;

namespace Parlour;

/// <summary>Says at the first start what the game keeps, and where. It stays in front of everything until the player closes it.</summary>
public sealed class PrivacyPanel : Window
{
    const int InFront = 5000;

    public PrivacyPanel() => (Modal, SortingOrder) = (true, InFront);

    protected override void OnInit()
    {
        var pane = UIPrivacyPanel.CreateInstance();
        ContentPane = pane;
        Center();
        pane.txtFolder.Text = App.Store.Folder ?? "";
        pane.btnClose.Click.Add(Dispose);
        Message.AddListener(MsgType.BACK_MENU_CLICK, OnBack);
    }

    protected override void OnDispose()
    {
        Message.RemoveListener(MsgType.BACK_MENU_CLICK, OnBack);
        base.OnDispose();
    }

    /// <summary>Goes in the next frame: what lies behind would take the same key for itself if it were on top already.</summary>
    void OnBack(object? _) => App.Timers.CallLater(Dispose);
}
