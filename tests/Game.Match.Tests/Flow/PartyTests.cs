using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Tests.Flow;

/// <summary>Tests matches of many parties: who plays with whom, and who finds a place.</summary>
public sealed class PartyTests
{
    /// <param name="gameMode">The game mode of the match.</param>
    /// <param name="teams">The number of teams of this mode.</param>
    /// <param name="sizes">The sizes of the parties, in the order in which they come.</param>
    [Theory]
    [InlineData("solo", 20, 1, 1, 1, 1, 1)]
    [InlineData("duo", 9, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2)]
    [InlineData("trio", 6, 1, 1, 1, 2, 2, 2, 3, 3, 1, 2)]
    [InlineData("deathmatch", 2, 1, 1, 3)]
    [InlineData("deathmatch", 2, 3, 2, 2, 3)]
    public void Friends_play_together_in_teams_of_equal_size(string gameMode, int teams, params int[] sizes)
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 12, gameMode: gameMode);
        List<string> results = [];
        match.Cluster.Answers["metagame.matchRemote.playerExitRoom"] = report =>
        {
            results.Add(((PlayerExitArgs)report).PlayerID);
            return new PlayerExitAnswer { Code = "QOR-200" };
        };
        var names = sizes.SelectMany(static (size, party) => Enumerable.Range(0, size).Select(member => $"{party}.{member}")).ToArray();
        var visitors = names.Select(name => Come(match, name, party: name.Split('.')[0])).ToArray();
        match.Wait(1);
        Assert.Equal(names.Length, match.Referee.MatchMaker.MatchMakingPlayers.Count(static player => !ControllerOf(player).IsBot));

        match.Wait(15);
        var (table, players) = (match.Referee.TeamManager, match.Referee.PlayersCollection.AllInGamePlayers.Select(ControllerOf).ToArray());
        var sides = players.GroupBy(player => table.GetTeamId(player.NetId)).ToArray();
        Assert.Equal(Enumerable.Repeat(table.TeamSize, teams), sides.Select(static side => side.Count()));
        var people = players.Where(static player => !player.IsBot).ToArray();
        Assert.Equal(names.Order(), people.Select(static player => player.PlayerId).Order());
        Assert.All(people.GroupBy(player => match.Parties[player.PlayerId!]), party => Assert.Single(party.Select(member => table.GetTeamId(member.NetId)).Distinct()));
        if (teams == 2)
            Assert.InRange(Math.Abs(sides[0].Count(static member => member.IsBot) - sides[1].Count(static member => member.IsBot)), 0, 1);

        foreach (var visitor in visitors)
            visitor.Side.Run(() => Assert.All(players, player => Assert.Equal(table.GetTeamId(player.NetId), GameCore.TeamManager!.GetTeamId(player.NetId))));

        // Whoever is knocked down needs several blows.
        for (var blow = 0; blow < 5 && match.Referee.State == MatchState.Running; blow++)
            End(match);

        match.Wait(3);
        Assert.Equal(names.Order(), results.Order());
    }

    [Fact]
    public void Who_leaves_the_lobby_makes_room_for_others()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 20, gameMode: "deathmatch");
        var early = Enumerable.Range(0, 9).Select(i => Come(match, $"early {i}")).ToArray();
        foreach (var leaver in early.Take(3))
            leaver.Side.Run(leaver.Client.Leave);

        match.Wait(1);
        var late = Enumerable.Range(0, 4).Select(i => Come(match, $"late {i}")).ToArray();
        match.Wait(1);
        Assert.All(late, static visitor => Assert.True(visitor.Own.Exists()));
    }

    /// <summary>Guests count as beginners, of whom other matches take more than this one has places.</summary>
    [Fact]
    public void A_full_death_match_of_beginners_begins_at_once()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 60, gameMode: "deathmatch");
        for (var i = 0; i < 10; i++)
            match.Announce($"guest {i}").Connect();

        match.Wait(8);
        Assert.Equal(MatchState.Running, match.Referee.State);
    }

    private static PlayerController ControllerOf(SceneObject player) => player.GetComponent<PlayerController>()!;

    /// <summary>Lets a player who is no beginner enter the lobby.</summary>
    private static Visitor Come(OpenMatch match, string name, string? party = null)
    {
        (match.Profiles[name], match.Parties[name]) = (new GetPlayerProfileAnswer { Score = 400 }, party ?? name);
        var visitor = match.Announce(name);
        visitor.Connect();
        match.Wait(0.3);
        return visitor;
    }

    /// <summary>Lets the first player's team win.</summary>
    private static void End(OpenMatch match)
    {
        if (match.Referee.MatchBehaviour is not DeathMatchBehaviour)
        {
            match.LetWin("0.0");
            return;
        }

        match.ServerSide.Run(() =>
        {
            Runtime.Current.Get<ServerDefines>().CheatsEnabled = true;
            match.Referee.Cheats.FinishDeathmatch(match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("0.0")!, isWon: true);
        });
    }
}
