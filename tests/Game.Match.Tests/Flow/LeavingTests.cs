/*
 * Plays whole matches on a dedicated server in simulated time and checks what the server reports
 * when players exit. Open installs an answer to playerExitRoom that stores each report in _reports
 * before accepting it. Time passes only through calls on the match, such as Wait or Join with its
 * two seconds, so the lobby's length decides whether an exit falls into the lobby or into the
 * running match.
 */
using Game.Account.Matches;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Tests.Flow;

/// <summary>Players leave the match before its end.</summary>
public sealed class LeavingTests
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so the reports of one case cannot reach
    /// another.
    /// </summary>
    private readonly List<PlayerExitArgs> _reports = [];

    /// <summary>Beginners win trophies on every place, so that giving up each match at once would bring them more than playing.</summary>
    [Fact]
    public void Whoever_gives_up_is_told_his_result_and_keeps_it_once_half_of_all_have_fallen()
    {
        using var match = Open(lobbySeconds: 1);
        foreach (var name in (string[])["ann", "bob", "cid"])
            match.Profiles[name] = new GetPlayerProfileAnswer { GoldTimeFactor = 1, MaxGoldToWin = 10, NextChest = new DataChest { Type = "chest_1" } };

        var (ann, bob, _) = (match.Join("ann"), match.Join("bob"), match.Join("cid"));
        Assert.Equal(MatchState.Running, match.Referee.State);
        var players = match.Referee.PlayersCollection;
        // Leaves half + 1 fighters standing: of ten, four bots fall and six remain, so ann leaves
        // on place 6. CountFighters reads live collections, so half must be fixed before the kill.
        var half = CountFighters() / 2;
        match.Kill(players.BotsInGame.Take(CountFighters() - half - 1));
        var heard = new Heard();
        ann.Side.Run(() => GameCore.MatchReferee!.AddObserver(heard));
        ann.Side.Run(ann.Client.Leave);
        match.Wait(1);
        Assert.Equal((half + 1, false), ((int)heard.End!.Value.RankPosition, heard.End.Value.WonChest));
        Assert.False(ann.Side.Run(() => ann.Client.IsConnected));

        // Of ten fighters, six stood before this kill. Bob's expected place is 5, so ann's
        // character still counts after she has left.
        match.Kill(players.BotsInGame.Take(1));
        bob.Side.Run(bob.Client.Leave);
        match.Wait(1);
        match.LetWin("cid");
        match.Wait(3);
        Assert.Equal(
            [("ann", half + 1, false), ("bob", half, true), ("cid", 1, true)],
            _reports.OrderBy(static report => report.PlayerID).Select(static report => (report.PlayerID, report.RankPosition, report is { ScoreDelta: > 0, ChestUnits: > 0, GoldReceived: > 0 })));
        // The flag above turns false as soon as one of the three values is not positive, so this
        // line demands zero for each. Index 0 is ann, because reports are kept in order of
        // arrival.
        Assert.Equal((0, 0, 0), (_reports[0].ScoreDelta, _reports[0].ChestUnits, _reports[0].GoldReceived));

        int CountFighters() => players.AllInGamePlayers.Count + players.GuardsInGame.Count;
    }

    [Fact]
    public void Leaving_the_lobby_costs_nothing()
    {
        // Two joins take four of the six seconds, so ann leaves while the lobby is still open.
        using var match = Open(lobbySeconds: 6);
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        Assert.Equal(MatchState.Lobby, match.Referee.State);
        ann.Side.Run(ann.Client.Leave);
        match.Wait(6);
        match.LetWin("bob");
        match.Wait(3);
        Assert.Equal("bob", Assert.Single(_reports).PlayerID);
    }

    /// <summary>Otherwise one could close the game and let the bot earn trophies.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 8)]
    public void Whoever_is_away_when_his_team_wins_a_deathmatch_gets_no_trophies(bool comesBack, int trophies)
    {
        using var match = Open(lobbySeconds: 1, "deathmatch");
        var ann = match.Join("ann");
        match.Join("bob");
        match.Wait(6);
        ann.Leave();
        match.Wait(5);
        if (comesBack)
            match.Join("ann");

        match.ServerSide.Run(() =>
        {
            var teams = match.Referee.TeamManager;
            var player = match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!.GetComponent<PlayerController>()!;
            var mate = teams.GetTeamObjects(player.NetId, strongOnly: true).First(mate => mate != player.SceneObject).GetComponent<PlayerController>()!;
            mate.GetComponent<PlayerStatsController>()!.KillPlayer(match.Referee.PlayersCollection.BotsInGame[^1], otherOnRedzone: false);
            match.Referee.RulesCollection!.GetRulesComponent<ScoreVictoryRules>()!.Score(mate, 1000);
        });
        match.Wait(3);
        // Single also fails if ann is reported twice. Win and place are the same in both cases,
        // and only the trophies depend on her return.
        var report = _reports.Single(static report => report.PlayerID == "ann");
        Assert.Equal((trophies, 2, true), (report.ScoreDelta, report.RankPosition, report.IsWin));
    }

    private OpenMatch Open(int lobbySeconds, string gameMode = "solo")
    {
        var match = OpenMatch.Dedicated(lobbySeconds, gameMode);
        match.Cluster.Answers["metagame.matchRemote.playerExitRoom"] = report =>
        {
            _reports.Add((PlayerExitArgs)report);
            return new PlayerExitAnswer { Code = "QOR-200" };
        };
        return match;
    }

    private sealed class Heard : IMatchRefereeObserver
    {
        /// <summary>
        /// Stays null until the referee announces the end, so reading its Value earlier throws.
        /// </summary>
        public MatchEndedStruct? End { get; private set; }

        public void OnMatchEnded(MatchEndedStruct data, bool isServer) => End = data;
    }
}
