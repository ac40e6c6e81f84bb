/*
 * Keeps a matchmaker's view of the room in step with whether it is free, by PUT requests that
 * register or deregister it. Each Update chains a Follow onto the task of the one before, so
 * requests go out in the order of the calls. The result of that task is the state that the
 * matchmaker last confirmed, and it starts as false.
 */
using System.Net.Http.Headers;
using System.Text.Json;

namespace Game.Match.Hosting;

/// <summary>Reports to a matchmaker by HTTP whether this server's room is free.</summary>
/// <remarks>Requests run on other threads, one after another.</remarks>
public sealed class MatchmakerRegistration(ServerDefines defines)
{
    private static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(5);

    private readonly HttpClient _http = new() { Timeout = RequestTimeout };
    private Task<bool> _isRegistered = Task.FromResult(false);

    /// <summary>Reports the room's state. The task ends when the matchmaker has received it, or cannot be reached.</summary>
    public Task Update(bool isFree, string matchId) => _isRegistered = Follow(_isRegistered, isFree, matchId);

    private async Task<bool> Follow(Task<bool> before, bool isFree, string matchId)
    {
        var isRegistered = await before.ConfigureAwait(false);
        // A state that is already confirmed sends nothing. A first update with isFree false
        // therefore makes no request.
        if (isRegistered == isFree)
            return isRegistered;

        object body = isFree
            ? new { id = Environment.MachineName, gameId = defines.GameId, roomType = defines.RoomType, metadata = new { host = $"127.0.0.1:{defines.ServerPort}", region = defines.RoomRegion, matchId } }
            : new { id = Environment.MachineName };
        var path = $"http://{defines.MatchmakerUrl}/games/{defines.GameId}/rooms/{defines.RoomType}/room/{(isFree ? "registerRoom" : "deregisterRoom")}";
        try
        {
            using var content = new ByteArrayContent(JsonSerializer.SerializeToUtf8Bytes(body)) { Headers = { ContentType = new MediaTypeHeaderValue("application/json") } };
            using var response = await _http.PutAsync(new Uri(path), content).ConfigureAwait(false);
            // An error status throws HttpRequestException here and so is handled like a lost
            // connection. A timeout arrives as OperationCanceledException.
            response.EnsureSuccessStatusCode();
            ServerLog.LogInfo(isFree ? "Room registered successfully!" : "Room unregistered successfully!");
            return isFree;
        }
        catch (Exception exception) when (exception is HttpRequestException or OperationCanceledException)
        {
            ServerLog.LogError("The matchmaker at {address} does not know about this room: {reason}", defines.MatchmakerUrl, exception.Message);
            // Keeps the old state, so the next update with the same isFree tries again instead of
            // being skipped as known.
            return isRegistered;
        }
    }
}
