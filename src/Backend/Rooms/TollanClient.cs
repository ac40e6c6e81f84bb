using System.Net;
using System.Net.Http.Headers;
using System.Text.Json;

namespace Backend.Rooms;

/// <summary>Talks to the room scheduler. Any thread may use it.</summary>
/// <param name="url">Where the scheduler answers.</param>
/// <param name="token">The secret that all members of the cluster share; empty on a single machine.</param>
public sealed class TollanClient(string url, string token) : IDisposable
{
    /// <summary>A room may have to start first.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(12);

    /// <summary>Whoever has something to tell does it again soon.</summary>
    private static readonly TimeSpan LongestWord = TimeSpan.FromSeconds(4);

    private readonly HttpClient _http = new(new SocketsHttpHandler { UseProxy = false, ConnectTimeout = TimeSpan.FromSeconds(3) })
    {
        BaseAddress = new Uri(url.EndsWith('/') ? url : $"{url}/"),
        DefaultRequestHeaders = { Authorization = token.Length > 0 ? new AuthenticationHeaderValue("Bearer", token) : null },
    };

    /// <exception cref="HttpRequestException">The scheduler does not answer, or does not want to.</exception>
    public Task<RoomOrders> Tell(string roomId, RoomReport report, CancellationToken cancellation = default) =>
        Send<RoomOrders>(HttpMethod.Put, $"rooms/{Uri.EscapeDataString(roomId)}", report, cancellation);

    /// <inheritdoc cref="Tell(string, RoomReport, CancellationToken)"/>
    public Task<MachineOrders> Tell(string machine, MachineReport report, CancellationToken cancellation = default) =>
        Send<MachineOrders>(HttpMethod.Put, $"machines/{Uri.EscapeDataString(machine)}", report, cancellation);

    /// <summary>Asks for a free room; fails when none gets ready for a while.</summary>
    /// <inheritdoc cref="Tell(string, RoomReport, CancellationToken)"/>
    public Task<RoomPlace> Take(CancellationToken cancellation = default) => Send<RoomPlace>(HttpMethod.Post, "rooms", null, cancellation);

    /// <summary>Counts the match servers that all machines together can hold.</summary>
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
            return JsonSerializer.Deserialize<T>(await response.Content.ReadAsByteArrayAsync(limit.Token).ConfigureAwait(false), SchedulerJson.Options)!;
        }
        catch (Exception exception) when (exception is JsonException || (exception is OperationCanceledException && !cancellation.IsCancellationRequested))
        {
            throw new HttpRequestException($"The room scheduler at {_http.BaseAddress} does not answer.", exception);
        }
    }
}
