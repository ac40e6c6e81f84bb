using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Tests.Flow;

/// <summary>Players leave the match before its end.</summary>
public sealed class LeavingTests
{
    private readonly List<PlayerExitArgs> _reports = [];

    [Fact]
    public void Whoever_gives_up_is_told_his_result_and_has_only_that_one()
    {
        using var match = Open(lobbySeconds: 1);
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        Assert.Equal(MatchState.Running, match.Referee.State);
        var fighters = match.Referee.PlayersCollection.AllInGamePlayers.Count + match.Referee.PlayersCollection.GuardsInGame.Count;
        var heard = new Heard();
        ann.Side.Run(() => GameCore.MatchReferee!.AddObserver(heard));
        ann.Side.Run(ann.Client.Leave);
        match.Wait(1);
        Assert.Equal(fighters, (int)heard.End!.Value.RankPosition);
        Assert.False(ann.Side.Run(() => ann.Client.IsConnected));

        match.LetWin("bob");
        match.Wait(3);
        Assert.Equal(["ann", "bob"], _reports.Select(static report => report.PlayerID).Order());
        // Beginners win trophies on every place, so that giving up each match at once would bring them more than playing.
        Assert.Equal((0, 0), (_reports[0].ScoreDelta, _reports[0].ChestUnits));
        Assert.InRange(_reports[1].ScoreDelta, 1, 20);
    }

    [Fact]
    public void Leaving_the_lobby_costs_nothing()
    {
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
        Assert.Equal(trophies, _reports.Single(static report => report.PlayerID == "ann").ScoreDelta);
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
        public MatchEndedStruct? End { get; private set; }

        public void OnMatchEnded(MatchEndedStruct data, bool isServer) => End = data;
    }
}
