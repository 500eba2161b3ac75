namespace Parlour;

/// <summary>
/// Shares by means that every desktop has: a text goes to the clipboard, and a picture is a file whose place the player is told.
/// </summary>
public static class ShareManager
{
    const float Patience = 5;

    /// <summary>Shares a text with a link, and a picture as soon as its file is written.</summary>
    public static void ShareToSocial(string text, string url, string imagePath) => Core.Inst.Start(DelayedShare(text, url, imagePath));

    static IEnumerable<Wait> DelayedShare(string text, string url, string imagePath)
    {
        for (var waited = 0f; imagePath.Length > 0 && !File.Exists(imagePath); waited += 0.05f)
        {
            if (waited > Patience)
            {
                MyTipView.ShowTips("The picture can't be saved", 2);
                yield break;
            }
            yield return Wait.RealSeconds(0.05f);
        }
        App.Host.Clipboard = text + "\n" + url;
        MyTipView.ShowTips(imagePath.Length > 0 ? $"Saved as {imagePath}" : "Copied. You can paste it anywhere.", 3);
    }
}
