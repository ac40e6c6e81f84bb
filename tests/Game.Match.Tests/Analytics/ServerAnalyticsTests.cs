using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Game.Match.Hosting;
using Game.Match.Tests.Flow;
using Google.Protobuf;
using Protos;

namespace Game.Match.Tests.Analytics;

public sealed class ServerAnalyticsTests : IDisposable
{
    private readonly HttpListener _collector = new();
    private readonly ConcurrentQueue<SendEventArgs> _events = [];
    private readonly string _address;

    public ServerAnalyticsTests()
    {
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            _address = $"http://{probe.LocalEndpoint}/";
        }

        _collector.Prefixes.Add(_address);
        _collector.Start();
        Task.Run(Collect);
    }

    [Fact]
    public void A_server_tells_how_the_match_ended_for_everybody_in_it()
    {
        using var match = OpenMatch.Dedicated();
        match.ServerSide.Runtime.Get<ServerDefines>().HttpMetaAddr = _address;
        match.Join("ann");
        match.Wait(3);
        var (players, guards) = (match.Referee.PlayersCollection.AllInGamePlayers.Count, match.Referee.PlayersCollection.GuardsInGame.Count);
        Assert.NotEqual(0, guards);
        match.LetWin("ann");
        match.Wait(1);
        Assert.True(SpinWait.SpinUntil(() => _events.Count == players + guards, TimeSpan.FromSeconds(20)), $"{_events.Count} of {players} and {guards}");
        Assert.All(_events, static told => Assert.Equal("ServerMatchFinish", told.Name));
        Assert.Equal(players + guards, _events.Select(static told => told.Props["userId"]).Distinct().Count());

        var ann = Assert.Single(_events, static told => told.Props["playerOrBot"] == "realPlayer").Props;
        Assert.Equal(("ann", "1", "0", "na", "frog"), (ann["userId"], ann["placement"], ann["difficult"], ann["serverRegion"], ann["character"]));
        Assert.Matches(@"^\(-?\d+\.\d\d, -?\d+\.\d\d\)$", ann["position"]);
        Assert.DoesNotContain("items", ann.Keys);
    }

    public void Dispose() => _collector.Close();

    private async Task Collect()
    {
        while (_collector.IsListening)
        {
            var context = await _collector.GetContextAsync();
            using var reader = new StreamReader(context.Request.InputStream);
            _events.Enqueue(JsonParser.Default.Parse<SendEventArgs>(await reader.ReadToEndAsync()));
            context.Response.Close();
        }
    }
}
