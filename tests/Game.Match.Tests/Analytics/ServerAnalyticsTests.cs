/*
 * Plays whole matches on a dedicated server and collects the analytics it posts to a local HTTP
 * server. Each test points the server at the collector, joins a player, brings the match to its
 * end and then counts and reads the requests. The requests arrive on their own time, so the tests
 * wait for them by the real clock.
 */
using Game.Match.Hosting;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;
using Google.Protobuf;
using Protos;

namespace Game.Match.Tests.Analytics;

[Trait("Starts", "servers")]
public sealed class ServerAnalyticsTests : IDisposable
{
    private readonly LocalServer _collector = new() { Answers = { ["/"] = "" } };

    [Fact]
    public void A_server_tells_how_the_match_ended_for_everybody_in_it()
    {
        using var match = OpenMatch.Dedicated();
        // The address has to be set before the match ends, because the events are sent then.
        match.ServerSide.Runtime.Get<ServerDefines>().HttpMetaAddr = _collector.Address;
        match.Join("ann");
        match.Wait(3);
        // The numbers are taken before the win, which changes who is still in the game.
        var (players, guards) = (match.Referee.PlayersCollection.AllInGamePlayers.Count, match.Referee.PlayersCollection.GuardsInGame.Count);
        Assert.NotEqual(0, guards);
        match.LetWin("ann");
        match.Wait(1);
        // One event is due for each player and each guard. The message shows how many came if the
        // time runs out.
        Assert.True(SpinWait.SpinUntil(() => _collector.Asked.Count == players + guards, TimeSpan.FromMinutes(2)), $"{_collector.Asked.Count} of {players} and {guards}");
        var events = _collector.Received.ConvertAll(JsonParser.Default.Parse<SendEventArgs>);
        Assert.All(events, static told => Assert.Equal("ServerMatchFinish", told.Name));
        Assert.Equal(players + guards, events.Select(static told => told.Props["userId"]).Distinct().Count());

        // Just one participant is a real player, so Single also proves that bots and guards are
        // marked differently.
        var ann = Assert.Single(events, static told => told.Props["playerOrBot"] == "realPlayer").Props;
        Assert.Equal(("ann", "1", "0", "na", "frog"), (ann["userId"], ann["placement"], ann["difficult"], ann["serverRegion"], ann["character"]));
        // The position is two numbers with two decimals each, such as "(-3.50, 12.00)".
        Assert.Matches(@"^\(-?\d+\.\d\d, -?\d+\.\d\d\)$", ann["position"]);
        Assert.DoesNotContain("items", ann.Keys);
    }

    /// <summary>The guards fall at the end, while the match still runs.</summary>
    [Fact]
    public void A_death_match_whose_time_is_up_ends_once()
    {
        using var match = OpenMatch.Dedicated(gameMode: "deathmatch");
        match.ServerSide.Runtime.Get<ServerDefines>().HttpMetaAddr = _collector.Address;
        match.Join("ann");
        match.Wait(3);
        match.ServerSide.Run(static () =>
        {
            // Guards are put into the match so that their fall at the end could cause additional
            // events, and the short duration lets the wait of 12 outlast the match.
            GameCore.MatchReferee!.GuardManager.SpawnGuard(3, isUnique: false);
            DeathMatchBehaviour.RulesetDataTdm!.MatchDuration = 10;
        });
        var players = match.Referee.PlayersCollection.AllInGamePlayers.Count;
        match.Wait(12);
        Assert.True(SpinWait.SpinUntil(() => _collector.Asked.Count >= players, TimeSpan.FromMinutes(1)));
        // The wait above ends as soon as enough events are there. The pause gives surplus ones
        // time to arrive, so that the exact count can catch a second ending.
        Thread.Sleep(1000);
        Assert.Equal(players, _collector.Asked.Count);
    }

    public void Dispose() => _collector.Dispose();
}
