namespace Parlour;

/// <summary>Asks web addresses for text and hands over the answer on the game's own thread.</summary>
public sealed class WebTool
{
    static readonly HttpClient Client = new() { Timeout = TimeSpan.FromSeconds(30) };

    readonly Dictionary<string, Action<string>> _callBackList = [], _errorBackList = [];

    public static WebTool inst => App.One<WebTool>();

    /// <summary>Asks an address. A second request for it takes over the callbacks of the first.</summary>
    public void Get(string _url, Action<string> callBack, Action<string>? errorBack = null)
    {
        _callBackList[_url] = callBack;
        if (errorBack != null)
            _errorBackList[_url] = errorBack;
        Core.Inst.Start(SendGet(_url));
    }

    /// <summary>Sends a form. What comes back only stands in the log.</summary>
    public void Post(string _url, IReadOnlyDictionary<string, string> _wForm) => Core.Inst.Start(SendPost(_url, _wForm));

    IEnumerable<Wait> SendGet(string _url)
    {
        // What is no address at all throws at once. In a task it fails like any other request.
        var request = Task.Run(() => Client.GetAsync(_url));
        foreach (var wait in Finish(request))
            yield return wait;
        var (text, error) = Read(request);
        _callBackList.Remove(_url, out var callBack);
        _errorBackList.Remove(_url, out var errorBack);
        if (error != null)
            Log.Error($"{_url} can't be read: {error}");
        (error == null ? callBack : errorBack)?.Invoke(text);
    }

    static IEnumerable<Wait> SendPost(string _url, IReadOnlyDictionary<string, string> _wForm)
    {
        var request = Task.Run(() => Client.PostAsync(_url, new FormUrlEncodedContent(_wForm)));
        foreach (var wait in Finish(request))
            yield return wait;
        var (text, error) = Read(request);
        Log.Info(error ?? text);
    }

    static IEnumerable<Wait> Finish(Task request)
    {
        while (!request.IsCompleted)
            yield return Wait.NextFrame;
    }

    static (string Text, string? Error) Read(Task<HttpResponseMessage> request)
    {
        if (!request.IsCompletedSuccessfully)
            return ("", request.Exception?.InnerException?.Message ?? "it took too long");
        using var answer = request.Result;
        using var reader = new StreamReader(answer.Content.ReadAsStream());
        return (reader.ReadToEnd(), answer.IsSuccessStatusCode ? null : $"{(int)answer.StatusCode} {answer.ReasonPhrase}");
    }
}
