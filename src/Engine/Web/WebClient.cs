using System.Net;

namespace Engine;

/// <summary>Keeps a runtime's connections to web servers, and the time of its requests.</summary>
internal sealed class WebClient : IRuntimeService, IDisposable
{
    private readonly List<(WebRequest Request, double Due)> _running = [];

    private readonly HttpClient _client = CreateClient(DecompressionMethods.All);

    // The rest of something compressed cannot be put behind its beginning.
    private readonly Lazy<HttpClient> _resumingClient = new(static () => CreateClient(DecompressionMethods.None));

    private Time _time = null!;

    public void Attach(Runtime runtime)
    {
        _time = runtime.Time;
        runtime.Loop.On(FramePhase.Messages, EndLateRequests);
    }

    public void Send(WebRequest request, Uri address)
    {
        var seconds = request.TimeoutSeconds > 0 ? request.TimeoutSeconds : double.PositiveInfinity;
        _running.Add((request, _time.RealNow + seconds));
        Task.Run(() => request.Transfer(request.Resumes ? _resumingClient.Value : _client, address)).Forget();
    }

    public void Dispose()
    {
        foreach (var (request, _) in _running)
            request.Abort();

        _client.Dispose();
        if (_resumingClient.IsValueCreated)
            _resumingClient.Value.Dispose();
    }

    /// <summary>The requests have time-outs of their own.</summary>
    private static HttpClient CreateClient(DecompressionMethods decompression) =>
        new(new SocketsHttpHandler { AutomaticDecompression = decompression, PooledConnectionLifetime = TimeSpan.FromMinutes(5) })
        {
            Timeout = Timeout.InfiniteTimeSpan,
        };

    private void EndLateRequests()
    {
        if (_running.Count == 0)
            return;

        var now = _time.RealNow;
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
