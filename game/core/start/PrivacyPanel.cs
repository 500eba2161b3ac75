using Parlour.UI.Preload;

namespace Parlour;

/// <summary>
/// Says at the first start, and to whoever asks later, what the game keeps, and where. It stays in front of everything until the player
/// closes it.
/// </summary>
public static class PrivacyPanel
{
    /// Whoever hammers on its button doesn't mean the game that lies below.
    const double ShieldSeconds = 0.5;

    public static bool IsOpen => App.Root.Windows.OfType<Overlay<UIPrivacyPanel>>().Any();

    /// <param name="isQuestion">The player has asked. Nobody is welcomed in the middle of a game.</param>
    public static void Show(bool isQuestion = false)
    {
        Overlay<UIPrivacyPanel> panel = null!;
        panel = new("Preload", UIPrivacyPanel.CreateInstance, Layers.Privacy, Close);
        panel.Pane.occasion.SelectedPage = isQuestion ? "question" : "start";
        panel.Pane.txtFolder.Text = App.Store.Folder ?? "";
        panel.Pane.btnClose.Click.Add(() =>
        {
            Close();
            App.Stage.ScreenChanged(ShieldSeconds);
        });

        void Close()
        {
            App.Store.Delete(PrefsDef.IS_WELCOME_DUE);
            panel.Dispose();
        }
    }
}
