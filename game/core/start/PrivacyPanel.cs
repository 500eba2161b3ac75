using Parlour.UI.Preload;

namespace Parlour;

/// <summary>Says at the first start what the game keeps, and where. It stays in front of everything until the player closes it.</summary>
public static class PrivacyPanel
{
    public static void Show()
    {
        var panel = new Overlay<UIPrivacyPanel>("Preload", UIPrivacyPanel.CreateInstance, Layers.Privacy);
        panel.Pane.txtFolder.Text = App.Store.Folder ?? "";
        panel.Pane.btnClose.Click.Add(panel.Dispose);
    }
}
