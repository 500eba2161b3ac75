namespace Parlour;

/// <summary>Asks web addresses for text, with one set of callbacks an address.</summary>
public sealed class WebTool
{
    readonly Dictionary<string, Action<string>> _callBackList = [], _errorBackList = [];

    public static WebTool inst => App.One<WebTool>();

    /// <summary>Asks an address. A second request for it takes over the callbacks of the first.</summary>
    public void Get(string _url, Action<string> callBack, Action<string>? errorBack = null)
    {
        _callBackList[_url] = callBack;
        if (errorBack != null)
            _errorBackList[_url] = errorBack;

        Web.Ask(this, _url, answer =>
        {
            _callBackList.Remove(_url, out var heard);
            _errorBackList.Remove(_url, out var failed);
            if (answer.Error != null)
                Log.Error($"{_url} can't be read: {answer.Error}");
            (answer.Error == null ? heard : failed)?.Invoke(answer.Text);
        });
    }

    /// <summary>Sends a form. What comes back only stands in the log.</summary>
    public void Post(string _url, IReadOnlyDictionary<string, string> _wForm) =>
        Web.Ask(this, _url, answer => Log.Info(answer.Error ?? answer.Text), _wForm);
}
