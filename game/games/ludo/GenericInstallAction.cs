namespace Parlour.Ludo;

/// <summary>Lets a button open a page of the web. The address comes from outside, so only safe pages count.</summary>
public sealed class GenericInstallAction
{
    string myURL = "";

    public GenericInstallAction(Button button) => button.Click.Add(OnClickThisButton);

    public void SetThisButtonsURL(string url) => myURL = url;

    void OnClickThisButton()
    {
        if (Uri.TryCreate(myURL, UriKind.Absolute, out var page) && page.Scheme == Uri.UriSchemeHttps)
            GameLink.Open(myURL);
    }
}
