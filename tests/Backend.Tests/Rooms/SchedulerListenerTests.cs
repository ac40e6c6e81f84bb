/*
 * Runs a SchedulerListener on a free local port and talks to it over HTTP. TollanClient plays the
 * machine, the match server and the matchmaker in turn, while a plain HttpClient views and ends
 * rooms. Open builds both sides around the test's own clock and notes them in _open, from which
 * Dispose ends them after each test.
 */
using System.Net;
using Backend.Rooms;
using Game.Account.Matches;
using Game.Testing;

namespace Backend.Tests.Rooms;

public sealed class SchedulerListenerTests : IDisposable
{
    private static readonly RoomReport Ready = new(RoomStatus.Ready, "first", ":7800", 5, new RoomMetadata("eu", "m1"));

    private readonly TestClock _clock = new();
    private readonly List<IDisposable> _open = [];
    private readonly List<Exception> _faults = [];

    [Fact]
    public async Task Machines_servers_and_matchmakers_find_each_other()
    {
        var (url, client) = Open(token: "");
        Assert.Empty((await client.Tell("first", new MachineReport(10, [], [], IsLeaving: false))).Start);
        // The first report brings no start order. Only a report after three seconds on the test
        // clock does.
        _clock.Advance(3);
        var orders = await client.Tell("first", new MachineReport(10, [], [], IsLeaving: false));
        var id = Assert.Single(orders.Start);
        Assert.Equal(10, await client.CountPlaces());
        Assert.False((await client.Tell(id, Ready)).MustEnd);
        Assert.Equal(new RoomPlace(id, "first", "127.0.0.1:7800", new RoomMetadata("eu", "m1")), await client.Take());

        using var http = new HttpClient();
        var view = await http.GetStringAsync(new Uri(url.Replace("127.0.0.1", "localhost")));
        Assert.Contains($"\"id\":\"{id}\",\"machine\":\"first\",\"address\":\"127.0.0.1:7800\",\"status\":\"Ready\"", view);
        // Accepted means that the end is only noted: the match server learns of it from MustEnd in
        // the answer to its next report.
        Assert.Equal(HttpStatusCode.Accepted, (await http.DeleteAsync(new Uri($"{url}/rooms/{id}"))).StatusCode);
        Assert.True((await client.Tell(id, Ready)).MustEnd);
        Assert.Equal(HttpStatusCode.NotFound, (await http.DeleteAsync(new Uri($"{url}/rooms/other"))).StatusCode);
        Assert.Equal(HttpStatusCode.BadRequest, (await http.PutAsync(new Uri($"{url}/rooms/x"), new StringContent("{}"))).StatusCode);
        Assert.Empty(_faults);
    }

    /// <summary>
    /// The wrong tokens are an empty one, a beginning of "secret" and one with a letter too many,
    /// so neither a prefix nor an extension may pass.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("secre")]
    [InlineData("secrets")]
    public async Task Nobody_gets_in_without_the_token(string token)
    {
        var (url, _) = Open("secret");
        using var stranger = new TollanClient(url, token);
        Assert.Equal(HttpStatusCode.Unauthorized, (await Assert.ThrowsAsync<HttpRequestException>(() => stranger.Tell("room", Ready))).StatusCode);
        Assert.Equal(HttpStatusCode.Unauthorized, (await Assert.ThrowsAsync<HttpRequestException>(() => stranger.Take())).StatusCode);
    }

    public void Dispose() => _open.ForEach(static thing => thing.Dispose());

    /// <summary>
    /// With an empty token, requests without credentials get in, as those of the plain HttpClient
    /// do.
    /// </summary>
    private (string Url, TollanClient Client) Open(string token)
    {
        var port = FreePort.Find();
        var url = $"http://127.0.0.1:{port}";
        var client = new TollanClient(url, token);
        _open.AddRange([new SchedulerListener(new RoomScheduler(1, _clock), port, token, _faults.Add), client]);
        return (url, client);
    }
}
