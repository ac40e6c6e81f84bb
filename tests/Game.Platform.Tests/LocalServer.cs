/*
 * Serves prepared texts over HTTP on a free loopback port and records what was asked. The
 * constructor starts the listener and the Serve loop; a test fills Answers, sends requests to
 * Address and reads Asked. Dispose closes the listener, which ends the loop.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Game.Platform.Tests;

/// <summary>A web server of this machine that gives prepared answers.</summary>
internal sealed class LocalServer : IDisposable
{
    private readonly HttpListener _listener = new();

    public LocalServer()
    {
        // Port 0 lets the system pick a free port, which the listener's prefix must name. The
        // probe has to release it before the listener starts.
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}";
        }

        _listener.Prefixes.Add(Address + "/");
        _listener.Start();
        Task.Run(Serve).Forget();
    }

    public string Address { get; }

    /// <summary>The texts to answer with, by path; anything else is not found.</summary>
    public Dictionary<string, string> Answers { get; } = [];

    public List<string> Asked { get; } = [];

    public void Dispose() => _listener.Close();

    private async Task Serve()
    {
        while (_listener.IsListening)
        {
            try
            {
                var context = await _listener.GetContextAsync();
                // The raw URL keeps the query, while the lookup below goes by path alone.
                Asked.Add(context.Request.RawUrl!);
                var isKnown = Answers.TryGetValue(context.Request.Url!.AbsolutePath, out var answer);
                context.Response.StatusCode = isKnown ? 200 : 404;
                context.Response.Close(Encoding.UTF8.GetBytes(answer ?? ""), willBlock: false);
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
        }
    }
}
