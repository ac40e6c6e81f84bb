/*
 * Send records each request with its due time and runs the transfer on the thread pool, where
 * FindClient picks an HttpClient for each address the transfer asks for. Clients are created on
 * first use and shared by requests with the same resume mode and trust. Attach must come before
 * Send, because it supplies the runtime and registers the check that ends late requests and
 * forgets finished ones.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Engine;

/// <summary>Manages a runtime's connections to web servers, and the timeouts of its requests.</summary>
internal sealed class WebClient : IRuntimeService, IDisposable
{
    /// <summary>
    /// Has no lock, unlike _clients, which transfers reach from pool threads; so use it only on the
    /// thread that runs the loop.
    /// </summary>
    private readonly List<(WebRequest Request, double Due)> _running = [];
    /// <summary>
    /// GetOrAdd may call its factory twice in a race; Lazy ensures that only the stored entry
    /// creates a client.
    /// </summary>
    private readonly ConcurrentDictionary<(bool Resumes, IServerTrust? Trust), Lazy<HttpClient>> _clients = [];
    private Runtime _runtime = null!;

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        runtime.Loop.On(FramePhase.Messages, EndLateRequests);
    }

    public void Send(WebRequest request, Uri address)
    {
        // Without a positive timeout the due time is infinite and never reached.
        var seconds = request.TimeoutSeconds > 0 ? request.TimeoutSeconds : double.PositiveInfinity;
        var trust = _runtime.Find<IServerTrust>();
        _running.Add((request, _runtime.Time.RealNow + seconds));
        Task.Run(() => request.Transfer(target => FindClient(target, request.Resumes, trust), address)).Forget();
    }

    public void Dispose()
    {
        foreach (var (request, _) in _running)
            request.Abort();

        foreach (var client in _clients.Values)
            client.Value.Dispose();
    }

    private HttpClient FindClient(Uri address, bool resumes, IServerTrust? trust)
    {
        // Trust applies only to https addresses it knows; others get the key with null and share
        // the ordinary clients.
        var own = address.Scheme == Uri.UriSchemeHttps && trust?.Knows(address.DnsSafeHost, address.Port) == true ? trust : null;
        return _clients.GetOrAdd((resumes, own), static key => new Lazy<HttpClient>(() => CreateClient(key.Resumes, key.Trust))).Value;
    }

    /// <remarks>Timeouts and redirects are not handled here but by the requests.</remarks>
    private static HttpClient CreateClient(bool resumes, IServerTrust? trust)
    {
        // Through a proxy, ConnectCallback would receive the proxy's endpoint instead of the
        // server's, so clients with a trust connect directly.
        var handler = new SocketsHttpHandler
        {
            // A download that is resumed in the middle cannot be decompressed.
            AutomaticDecompression = resumes ? DecompressionMethods.None : DecompressionMethods.All,
            AllowAutoRedirect = false,
            PooledConnectionLifetime = TimeSpan.FromMinutes(5),
            UseProxy = trust == null,
            ConnectCallback = (context, cancellation) => Connect(context.DnsEndPoint, trust, cancellation),
        };
        return new HttpClient(handler) { Timeout = Timeout.InfiniteTimeSpan };
    }

    private static async ValueTask<Stream> Connect(DnsEndPoint server, IServerTrust? trust, CancellationToken cancellation)
    {
        // This stream is already encrypted, and the handler uses an SslStream as it is; for https
        // it adds TLS to the plain stream below.
        if (trust != null)
            return await TrustedConnection.Open(server.Host, server.Port, trust, Prepare, cancellation).ConfigureAwait(false);

        return new NetworkStream(await HostConnection.Open(server.Host, server.Port, Prepare, cancellation).ConfigureAwait(false), ownsSocket: true);

        static void Prepare(Socket socket) => socket.NoDelay = true;
    }

    private void EndLateRequests()
    {
        if (_running.Count == 0)
            return;

        var now = _runtime.Time.RealNow;
        // Runs backwards so that RemoveAt does not shift entries still to be visited.
        for (var i = _running.Count - 1; i >= 0; i--)
        {
            var (request, due) = _running[i];
            if (now >= due)
                request.GiveUp("The request timed out.");

            if (request.IsDone)
                _running.RemoveAt(i);
        }
    }
}
