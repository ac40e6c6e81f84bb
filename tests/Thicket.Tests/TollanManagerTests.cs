/*
 * Plays the scheduler that a match server reports to, with a local HTTP listener, and checks how
 * TollanManager reacts to its answers. A new manager announces itself, and each later change of
 * status or match sends another request. Every Answer call takes exactly one request, so a test
 * must answer in the order in which requests arise.
 */
using System.Net;
using System.Text;
using Game.Account.Matches;
using Game.Match.Hosting;
using Thicket.Rooms;

namespace Thicket.Tests;

[Trait("Starts", "servers")]
public sealed class TollanManagerTests : IDisposable
{
    private readonly HttpListener _scheduler = new();
    private readonly ServerDefines _defines;

    public TollanManagerTests()
    {
        // The long ping interval keeps periodic pings from mixing with the requests that the tests
        // cause. Three failures in a row are the limit.
        _defines = new ServerDefines { TollanUrl = $"http://127.0.0.1:{FreePort.Find()}", TollanRoomId = "abc", TollanPingInterval = 3600, TollanPingFailures = 3, RoomRegion = "eu" };
        _scheduler.Prefixes.Add(_defines.TollanUrl + "/");
        _scheduler.Start();
    }

    [Fact]
    public async Task The_scheduler_hears_of_each_change_and_can_end_the_server()
    {
        var room = new TollanManager(_defines, static () => true);
        Assert.Contains("\"status\":\"Starting\"", await Answer());
        room.UpdateRoomInfo("m1");
        await Answer();
        room.SetRoomStatus(RoomStatus.Ready);
        Assert.Matches("^PUT /rooms/abc .*\"status\":\"Ready\".*\"metadata\":{\"region\":\"eu\",\"matchId\":\"m1\"}", await Answer());
        Assert.False(room.ShouldExit);

        room.SetRoomStatus(RoomStatus.Occupied);
        // The order to end comes in the reply to an ordinary report; the manager responds with a
        // Terminating request of its own.
        await Answer(mustEnd: true);
        Assert.Contains("\"status\":\"Terminating\"", await Answer(mustEnd: true));
        Assert.True(room.ShouldExit);
        // Runs on another thread, so that the test can answer the request while the call is still
        // under way.
        var farewell = Task.Run(() => room.SetRoomStatus(RoomStatus.Terminated));
        Assert.Contains("\"status\":\"Terminated\"", await Answer(mustEnd: true));
        await farewell.WaitAsync(TimeSpan.FromSeconds(30));
    }

    [Fact]
    public async Task A_server_gives_up_when_the_scheduler_fails_several_times_in_a_row()
    {
        var room = new TollanManager(_defines, static () => true);
        // Two failures, a success and two more failures: the success resets the count, so it
        // stands at 2 and the server stays. The failure after the loop is the third in a row.
        foreach (var code in (int[])[500, 500, 200, 500, 500])
        {
            await Answer(code);
            room.SetRoomStatus(RoomStatus.Ready);
        }

        Assert.False(room.ShouldExit);
        await Answer(500);
        Assert.True(SpinWait.SpinUntil(() => room.ShouldExit, TimeSpan.FromSeconds(30)));
    }

    [Fact]
    public async Task A_server_that_hangs_is_silent()
    {
        var asked = 0;
        // The check gives false the first time and true from then on. The first report is
        // therefore held back, and the first request to arrive is Ready, not Starting.
        var room = new TollanManager(_defines, () => Interlocked.Increment(ref asked) > 1);
        Assert.True(SpinWait.SpinUntil(() => asked > 0, TimeSpan.FromSeconds(30)));
        room.SetRoomStatus(RoomStatus.Ready);
        Assert.Contains("\"status\":\"Ready\"", await Answer());
    }

    public void Dispose() => _scheduler.Close();

    /// <summary>Answers the match server's next request, and returns its text.</summary>
    private async Task<string> Answer(int code = 200, bool mustEnd = false)
    {
        // The time limit makes a missing request fail the test instead of blocking it.
        var context = await _scheduler.GetContextAsync().WaitAsync(TimeSpan.FromSeconds(30));
        using var reader = new StreamReader(context.Request.InputStream);
        var asked = $"{context.Request.HttpMethod} {context.Request.RawUrl} {await reader.ReadToEndAsync()}";
        context.Response.StatusCode = code;
        context.Response.Close(Encoding.UTF8.GetBytes($"{{\"mustEnd\":{(mustEnd ? "true" : "false")}}}"), willBlock: true);
        return asked;
    }
}
