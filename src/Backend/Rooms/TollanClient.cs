using System.Net;
using System.Net.Http.Headers;
using System.Text.Json;

namespace Backend.Rooms;

/// <summary>The client of the room scheduler. Thread-safe.</summary>
/// <param name="url">The scheduler's address.</param>
/// <param name="token">The secret that all members of the cluster share; empty on a single machine.</param>
public sealed class TollanClient(string url, string token) : IDisposable
{
    /// <summary>The timeout for a room, which may have to be started first.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(12);

    /// <summary>The timeout for reports. It is short, since they are repeated soon.</summary>
    private static readonly TimeSpan LongestWord = TimeSpan.FromSeconds(4);

    private readonly HttpClient _http = new(new SocketsHttpHandler { UseProxy = false, ConnectTimeout = TimeSpan.FromSeconds(3) })
    {
        BaseAddress = new Uri(url.EndsWith('/') ? url : $"{url}/"),
        DefaultRequestHeaders = { Authorization = token.Length > 0 ? new AuthenticationHeaderValue("Bearer", token) : null },
    };

    /// <exception cref="HttpRequestException">The scheduler does not answer, or refuses the request.</exception>
    public Task<RoomOrders> Tell(string roomId, RoomReport report, CancellationToken cancellation = default) =>
        Send<RoomOrders>(HttpMethod.Put, $"rooms/{Uri.EscapeDataString(roomId)}", report, cancellation);

    /// <inheritdoc cref="Tell(string, RoomReport, CancellationToken)"/>
    public Task<MachineOrders> Tell(string machine, MachineReport report, CancellationToken cancellation = default) =>
        Send<MachineOrders>(HttpMethod.Put, $"machines/{Uri.EscapeDataString(machine)}", report, cancellation);

    /// <summary>Reserves a free room; fails if none is ready in time.</summary>
    /// <inheritdoc cref="Tell(string, RoomReport, CancellationToken)"/>
    public Task<RoomPlace> Take(CancellationToken cancellation = default) => Send<RoomPlace>(HttpMethod.Post, "rooms", null, cancellation);

    /// <summary>The number of match servers that all machines together can run.</summary>
    /// <inheritdoc cref="Tell(string, RoomReport, CancellationToken)"/>
    public async Task<int> CountPlaces(CancellationToken cancellation = default) =>
        (await Send<MachineView[]>(HttpMethod.Get, "machines", null, cancellation).ConfigureAwait(false)).Where(static machine => machine is { IsThere: true, IsLeaving: false }).Sum(static machine => machine.Capacity);

    public void Dispose() => _http.Dispose();

    private async Task<T> Send<T>(HttpMethod method, string path, object? body, CancellationToken cancellation)
    {
        using var request = new HttpRequestMessage(method, path);
        if (body != null)
            request.Content = new ByteArrayContent(JsonSerializer.SerializeToUtf8Bytes(body, SchedulerJson.Options)) { Headers = { ContentType = new MediaTypeHeaderValue("application/json") } };

        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        limit.CancelAfter(body == null ? LongestWait : LongestWord);
        try
        {
            using var response = await _http.SendAsync(request, limit.Token).ConfigureAwait(false);
            if (response.StatusCode == HttpStatusCode.Unauthorized)
                throw new HttpRequestException("It has another TOLLAN_TOKEN.", null, response.StatusCode);

            response.EnsureSuccessStatusCode();
            return JsonSerializer.Deserialize<T>(await response.Content.ReadAsByteArrayAsync(limit.Token).ConfigureAwait(false), SchedulerJson.Options) ?? throw new JsonException();
        }
        catch (Exception exception) when (exception is JsonException || (exception is OperationCanceledException && !cancellation.IsCancellationRequested))
        {
            throw new HttpRequestException($"The room scheduler at {_http.BaseAddress} does not answer.", exception);
        }
    }
}
