using System.Net;
using System.Net.Sockets;

namespace Parlour.Tests;

/// <summary>
/// A stand-in on this computer for a service of the web. Requests have seconds to be answered, which isn't enough while all other tests
/// work beside them, so those that need one run alone.
/// </summary>
[CollectionDefinition(nameof(LocalService), DisableParallelization = true)]
public sealed class LocalService : IDisposable
{
    readonly HttpListener listener = new();
    readonly Action<HttpListenerContext> answer;

    /// <param name="path">Where it begins, such as "icons/".</param>
    /// <param name="answer">Answers a request, on a thread of its own.</param>
    public LocalService(string path, Action<HttpListenerContext> answer)
    {
        this.answer = answer;
        using var free = new TcpListener(IPAddress.Loopback, 0);
        free.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/{path}";
        free.Stop();
        listener.Prefixes.Add(Address);
        listener.Start();
        new Thread(Serve) { IsBackground = true }.Start();
    }

    public string Address { get; }

    public void Dispose() => listener.Close();

    void Serve()
    {
        try
        {
            while (true)
                answer(listener.GetContext());
        }
        catch (Exception end) when (end is HttpListenerException or ObjectDisposedException)
        {
            // It was closed.
        }
    }
}
