/*
 * Exposes the scheduler's methods as JSON over HTTP. The constructor opens the port and starts one
 * background loop, which hands each request to a task of its own, so that a request waiting for a
 * room does not hold up the others. A request is checked against the shared token, then routed by
 * method and path to a scheduler call, whose result becomes the body. Expected failures turn into
 * status codes, and unexpected ones go to the report callback.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Backend.Rooms;

/// <summary>Serves a <see cref="RoomScheduler"/> by HTTP to machines, match servers and matchmakers.</summary>
/// <remarks>Without a token it accepts requests from its own machine only.</remarks>
public sealed class SchedulerListener : IDisposable
{
    /// <summary>
    /// In bytes, 65,536. Read stops there, and JSON that is cut short by it is answered with 400.
    /// </summary>
    private const int LongestRequest = 1 << 16;

    /// <summary>
    /// Shorter than the 12 seconds that TollanClient allows, so that the client receives a 503
    /// before its own timeout strikes.
    /// </summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(10);

    private readonly HttpListener _listener = new();
    private readonly RoomScheduler _scheduler;
    /// <summary>
    /// The whole expected header value; empty if there is no token, which turns the check in
    /// IsAllowed off.
    /// </summary>
    private readonly byte[] _authorization;
    private readonly Action<Exception> _report;

    /// <param name="token">The secret that all members of the cluster share.</param>
    /// <param name="report">Receives errors for a log.</param>
    /// <exception cref="HttpListenerException">The port is taken or not allowed.</exception>
    public SchedulerListener(RoomScheduler scheduler, int port, string token, Action<Exception> report)
    {
        (_scheduler, _report) = (scheduler, report);
        _authorization = Encoding.UTF8.GetBytes(token.Length > 0 ? $"Bearer {token}" : "");
        // Belongs together with IsAllowed: only the loopback names are served when no token is
        // checked.
        foreach (var host in token.Length > 0 ? (string[])["*"] : ["127.0.0.1", "localhost"])
            _listener.Prefixes.Add($"http://{host}:{port}/");

        _listener.Start();
        // Must follow Start, since the loop ends as soon as IsListening is false.
        _ = Task.Run(Listen);
    }

    /// <summary>
    /// Makes the pending GetContextAsync in Listen throw; the loop then sees that IsListening is
    /// false and ends.
    /// </summary>
    public void Dispose() => _listener.Close();

    private async Task Listen()
    {
        while (_listener.IsListening)
        {
            try
            {
                var context = await _listener.GetContextAsync().ConfigureAwait(false);
                // Not awaited, since a request for a room may take ten seconds. Answer handles its
                // exceptions itself.
                _ = Task.Run(() => Answer(context));
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException or InvalidOperationException)
            {
                // The client has disconnected before its request was read, or the listener has been closed.
            }
        }
    }

    private async Task Answer(HttpListenerContext context)
    {
        var response = context.Response;
        try
        {
            var (status, answer) = IsAllowed(context.Request) ? await Answer(context.Request).ConfigureAwait(false) : (HttpStatusCode.Unauthorized, null);
            response.StatusCode = (int)status;
            response.ContentType = "application/json";
            response.Close(answer == null ? [] : JsonSerializer.SerializeToUtf8Bytes(answer, SchedulerJson.Options), willBlock: false);
        }
        catch (Exception exception) when (exception is HttpListenerException or IOException or ObjectDisposedException)
        {
            // The client has disconnected before the answer was sent.
        }
        catch (Exception exception)
        {
            _report(exception);
            // Drops the connection without a status, since part of the answer may already be sent.
            response.Abort();
        }
    }

    /// <summary>
    /// A missing header counts as an empty one. The comparison is exact, including the case of
    /// "Bearer".
    /// </summary>
    private bool IsAllowed(HttpListenerRequest request) =>
        _authorization.Length == 0 || CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(request.Headers["Authorization"] ?? ""), _authorization);

    private async Task<(HttpStatusCode Status, object? Answer)> Answer(HttpListenerRequest request)
    {
        try
        {
            // The path "/rooms/ab/" becomes ["rooms", "ab"], and the root becomes [""], not an
            // empty array. Segments are unescaped only after the split, so that a slash within a
            // name does not add a segment.
            return (request.HttpMethod, request.Url!.AbsolutePath.Trim('/').Split('/')) switch
            {
                ("GET", [""]) => (HttpStatusCode.OK, new { _scheduler.Machines, _scheduler.Rooms }),
                ("GET", ["machines"]) => (HttpStatusCode.OK, _scheduler.Machines),
                ("PUT", ["rooms", var id]) => (HttpStatusCode.OK, _scheduler.Hear(Uri.UnescapeDataString(id), Complete(await Read<RoomReport>(request).ConfigureAwait(false), request.RemoteEndPoint.Address))),
                ("PUT", ["machines", var name]) => _scheduler.Hear(Uri.UnescapeDataString(name), await Read<MachineReport>(request).ConfigureAwait(false)) is { } orders ? (HttpStatusCode.OK, orders) : (HttpStatusCode.Conflict, null),
                ("POST", ["rooms"]) => (HttpStatusCode.OK, await Take().ConfigureAwait(false)),
                ("DELETE", ["rooms", var id]) => (_scheduler.End(Uri.UnescapeDataString(id)) ? HttpStatusCode.Accepted : HttpStatusCode.NotFound, null),
                _ => (HttpStatusCode.NotFound, null),
            };
        }
        catch (JsonException)
        {
            return (HttpStatusCode.BadRequest, null);
        }
        catch (OperationCanceledException)
        {
            // The wait in Take has run out with no room ready.
            return (HttpStatusCode.ServiceUnavailable, null);
        }
    }

    private static RoomReport Complete(RoomReport report, IPAddress sender) =>
        report.Address.StartsWith(':') ? report with { Address = $"{(sender.AddressFamily == AddressFamily.InterNetworkV6 ? $"[{sender}]" : sender)}{report.Address}" } : report;

    private async Task<RoomPlace> Take()
    {
        using var limit = new CancellationTokenSource(LongestWait);
        return await _scheduler.Take(limit.Token).ConfigureAwait(false);
    }

    private static async Task<T> Read<T>(HttpListenerRequest request)
    {
        var body = new byte[LongestRequest];
        // Reads on until the buffer is full or the body ends, since a single read may return only
        // a part.
        var length = await request.InputStream.ReadAtLeastAsync(body, body.Length, throwOnEndOfStream: false).ConfigureAwait(false);
        // The JSON literal null is valid but yields no object, so it is treated like malformed
        // JSON.
        return JsonSerializer.Deserialize<T>(body.AsSpan(0, length), SchedulerJson.Options) ?? throw new JsonException();
    }
}
