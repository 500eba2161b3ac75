using Parlour.UI.Preload;

namespace Parlour;

/// <summary>Says at the first start what the game keeps, and where. It stays in front of everything until the player closes it.</summary>
public static class PrivacyPanel
{
    public static bool IsOpen => App.Root.Windows.OfType<Overlay<UIPrivacyPanel>>().Any();

    public static void Show()
    {
        Overlay<UIPrivacyPanel> panel = null!;
        panel = new("Preload", UIPrivacyPanel.CreateInstance, Layers.Privacy, Close);
        panel.Pane.txtFolder.Text = App.Store.Folder ?? "";
        panel.Pane.btnClose.Click.Add(Close);

        void Close()
        {
            App.Store.Delete(PrefsDef.IS_WELCOME_DUE);
            panel.Dispose();
        }
    }
}
