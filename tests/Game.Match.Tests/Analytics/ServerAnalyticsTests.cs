using Game.Match.Hosting;
using Game.Match.Tests.Flow;
using Google.Protobuf;
using Protos;

namespace Game.Match.Tests.Analytics;

public sealed class ServerAnalyticsTests : IDisposable
{
    private readonly LocalServer _collector = new() { Answers = { ["/"] = "" } };

    [Fact]
    public void A_server_tells_how_the_match_ended_for_everybody_in_it()
    {
        using var match = OpenMatch.Dedicated();
        match.ServerSide.Runtime.Get<ServerDefines>().HttpMetaAddr = _collector.Address;
        match.Join("ann");
        match.Wait(3);
        var (players, guards) = (match.Referee.PlayersCollection.AllInGamePlayers.Count, match.Referee.PlayersCollection.GuardsInGame.Count);
        Assert.NotEqual(0, guards);
        match.LetWin("ann");
        match.Wait(1);
        Assert.True(SpinWait.SpinUntil(() => _collector.Asked.Count == players + guards, TimeSpan.FromMinutes(2)), $"{_collector.Asked.Count} of {players} and {guards}");
        var events = _collector.Received.ConvertAll(JsonParser.Default.Parse<SendEventArgs>);
        Assert.All(events, static told => Assert.Equal("ServerMatchFinish", told.Name));
        Assert.Equal(players + guards, events.Select(static told => told.Props["userId"]).Distinct().Count());

        var ann = Assert.Single(events, static told => told.Props["playerOrBot"] == "realPlayer").Props;
        Assert.Equal(("ann", "1", "0", "na", "frog"), (ann["userId"], ann["placement"], ann["difficult"], ann["serverRegion"], ann["character"]));
        Assert.Matches(@"^\(-?\d+\.\d\d, -?\d+\.\d\d\)$", ann["position"]);
        Assert.DoesNotContain("items", ann.Keys);
    }

    public void Dispose() => _collector.Dispose();
}
