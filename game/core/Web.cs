using System.Net;
using System.Text;

namespace Parlour;

/// <summary>What an address has answered. Without an error the status says that all went well.</summary>
public sealed record WebAnswer(byte[] Body, HttpStatusCode? Status, string? Error)
{
    public string Text => Encoding.UTF8.GetString(Body);
}

/// <summary>
/// Asks web addresses, and trusts none: only over a safe connection, or on this computer itself; never on to another address; and
/// within limits of size and time.
/// </summary>
public static class Web
{
    public const int MostBytes = 1 << 20;

    /// <summary>How long the whole may take, by the game's clock.</summary>
    const float MostSeconds = 6;

    static readonly HttpClient Client = new(new HttpClientHandler { AllowAutoRedirect = false }) { Timeout = Timeout.InfiniteTimeSpan };

    public static bool IsAllowed(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri)
            && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp && uri.IsLoopback);

    /// <param name="owner">Whose end ends the request.</param>
    /// <param name="address">What is asked.</param>
    /// <param name="done">Gets the answer, also one that is an error.</param>
    /// <param name="form">Sent along, if there is one.</param>
    public static Routine Ask(object owner, string address, Action<WebAnswer> done, IReadOnlyDictionary<string, string>? form = null)
    {
        var late = new CancellationTokenSource();
        App.Timers.Add(MostSeconds, 1, late.Cancel);
        return Background.Run(owner, token => Ask(address, form, token, late.Token).GetAwaiter().GetResult(), done);
    }

    static async Task<WebAnswer> Ask(string address, IReadOnlyDictionary<string, string>? form, CancellationToken token,
        CancellationToken late)
    {
        if (!IsAllowed(address))
            return new([], null, "it is no safe address");
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(token, late);
        try
        {
            using var request = new HttpRequestMessage(form == null ? HttpMethod.Get : HttpMethod.Post, address);
            request.Content = form == null ? null : new FormUrlEncodedContent(form);
            using var answer = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token).ConfigureAwait(false);
            var body = await Read(answer, limit.Token).ConfigureAwait(false);
            return body == null ? new([], answer.StatusCode, "the answer is too long")
                : new(body, answer.StatusCode, answer.IsSuccessStatusCode ? null : $"{(int)answer.StatusCode} {answer.ReasonPhrase}");
        }
        catch (OperationCanceledException)
        {
            return new([], null, "it took too long");
        }
        catch (Exception failure) when (failure is HttpRequestException or IOException)
        {
            return new([], null, failure.Message);
        }
    }

    /// <summary>The whole body, or null once it turns out to be too long.</summary>
    static async Task<byte[]?> Read(HttpResponseMessage answer, CancellationToken token)
    {
        await using var stream = await answer.Content.ReadAsStreamAsync(token).ConfigureAwait(false);
        using var body = new MemoryStream();
        var part = new byte[16_384];
        for (int length; (length = await stream.ReadAsync(part, token).ConfigureAwait(false)) > 0;)
        {
            body.Write(part, 0, length);
            if (body.Length > MostBytes)
                return null;
        }
        return body.ToArray();
    }
}
