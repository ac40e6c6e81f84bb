/*
 * Checks which requests a StandaloneRoom sends to the matchmaker as its status changes. An
 * HttpListener plays the matchmaker: Answer replies to each request with the next given code and
 * writes down what was asked. The list is compared at the end.
 */
using System.Net;
using Game.Account.Matches;
using Game.Match.Hosting;

namespace Game.Match.Tests.Hosting;

[Trait("Starts", "servers")]
public sealed class MatchmakerRegistrationTests : IDisposable
{
    private const string Rooms = "/games/game/rooms/fast/room";

    /// <summary>
    /// A missing request would leave Answer waiting without end; this limit turns that into a
    /// failure.
    /// </summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(30);

    private readonly HttpListener _matchmaker = new();
    private readonly ServerDefines _defines = new() { MatchmakerUrl = $"127.0.0.1:{FreePort.Find()}", GameId = "game", RoomType = "fast", RoomRegion = "eu", ServerPort = 7000 };

    [Fact]
    public async Task A_matchmaker_knows_when_a_room_is_free()
    {
        // The matchmaker does not answer yet; the next update makes up for it.
        await new MatchmakerRegistration(_defines).Update(isFree: true, "m0");
        _matchmaker.Prefixes.Add($"http://{_defines.MatchmakerUrl}/");
        _matchmaker.Start();
        // Starts to listen before the room sends anything. The first registration gets an error,
        // so the room must register again the next time it is ready.
        var asked = Answer(HttpStatusCode.InternalServerError, HttpStatusCode.OK, HttpStatusCode.OK);
        var room = new StandaloneRoom(new MatchmakerRegistration(_defines));
        room.SetRoomStatus(RoomStatus.Occupied);
        room.UpdateRoomInfo("m1");
        room.SetRoomStatus(RoomStatus.Ready);
        room.SetRoomStatus(RoomStatus.Occupied);
        room.SetRoomStatus(RoomStatus.Ready);
        room.SetRoomStatus(RoomStatus.Ready);
        room.SetRoomStatus(RoomStatus.Terminated);
        // The text is compared as a whole, so even the order of the fields counts. It contains m1,
        // which is why UpdateRoomInfo comes before the first Ready.
        var registration = $$$"""{"id":"{{{Environment.MachineName}}}","gameId":"game","roomType":"fast","metadata":{"host":"127.0.0.1:7000","region":"eu","matchId":"m1"}}""";
        Assert.Equal(
            [$"PUT {Rooms}/registerRoom {registration}", $"PUT {Rooms}/registerRoom {registration}", $$"""PUT {{Rooms}}/deregisterRoom {"id":"{{Environment.MachineName}}"}"""],
            await asked.WaitAsync(LongestWait));
    }

    public void Dispose() => _matchmaker.Close();

    private async Task<List<string>> Answer(params HttpStatusCode[] codes)
    {
        List<string> asked = [];
        // Takes exactly one request per code, so three requests complete the task.
        foreach (var code in codes)
        {
            var context = await _matchmaker.GetContextAsync();
            using var reader = new StreamReader(context.Request.InputStream);
            asked.Add($"{context.Request.HttpMethod} {context.Request.RawUrl} {await reader.ReadToEndAsync()}");
            context.Response.StatusCode = (int)code;
            context.Response.Close();
        }

        return asked;
    }
}
