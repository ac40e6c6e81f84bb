/*
 * Plays lobbies and whole matches with parties in the modes that the game's configuration lists.
 * The first test works on a MatchMaker alone: random parties come and go, and after each step the
 * teams of those present are checked. The second runs a real match through clients, from the lobby
 * to the reported results, and compares the server's teams with those that the clients know. The
 * third checks that a place given up in the lobby is free again. Join and End serve as helpers:
 * one seats a player in a lobby, the other brings a match to its end in the way that its mode
 * needs.
 */
using Game.Account.Modes;
using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Protos;

namespace Game.Match.Tests.Flow;

/// <summary>Tests matches of many parties in each mode of the game: who plays with whom, who finds a place, and who gets a result.</summary>
public sealed class PartyTests
{
    private const int Lobbies = 100;
    private const int Arrivals = 40;

    public static TheoryData<string> Modes
    {
        // Reading the configuration needs an entered runtime, which is disposed on return. The
        // keys are therefore copied into the list here, and not left to a query that would run
        // later.
        get
        {
            using var runtime = new Runtime();
            using var _ = runtime.Enter();
            ContentTypes.Include(typeof(GameCore).Assembly);
            return [.. LocalMetagameConfigClient.GetLocalGameConfig().ConfigGameMode.Slots.SelectMany(static slot => slot.GameModes).Select(static mode => mode.Key)];
        }
    }

    /// <summary>People come and leave one by one, as many as the search for matches sends.</summary>
    [Theory]
    [MemberData(nameof(Modes))]
    public void Friends_share_a_team_in_every_lobby_that_the_search_fills(string gameMode)
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 10, gameMode: gameMode);
        match.Join("ann");
        match.ServerSide.Run(() =>
        {
            // The seed is fixed, so a failure can be repeated. One source serves all lobbies, so
            // that they still differ from each other.
            var (mode, random) = (match.Referee.Mode, new RandomSource(1));
            for (var i = 0; i < Lobbies; i++)
            {
                var lobby = new MatchMaker(match.Referee, GameCore.Instance!.Server!) { MaxTeams = (int)mode.TotalTeams };
                var (here, coming) = (new List<(string Party, PlayerController Player)>(), new List<string>());
                // After the last arrival no party is added, but the steps go on until those on
                // their way have come. Each such step brings one of them in, so the loop ends.
                for (var step = 0; step < Arrivals || coming.Count > 0; step++)
                {
                    var size = random.Range(1, (int)mode.TeamSize + 1);
                    // Those still on their way count as present, or their places would be given to
                    // others. With two of "party 3" here and one coming, that party counts as 3. A
                    // new party is sent only if it fits as a whole.
                    if (step < Arrivals && mode.HasRoomFor([.. here.Select(static member => member.Party).Concat(coming).CountBy(static party => party).Select(static party => party.Value), size]))
                        coming.AddRange(Enumerable.Repeat($"party {step}", size));

                    if (here.Count > 0 && random.Next(5) == 0)
                    {
                        // Bots play on for those who leave, and give their places to others.
                        var leaver = random.Next(here.Count);
                        here[leaver].Player.IsBot = true;
                        here.RemoveAt(leaver);
                    }

                    if (coming.Count > 0)
                    {
                        // One person comes at each step, chosen from all who are due, so members
                        // of different parties arrive mixed.
                        var next = random.Next(coming.Count);
                        here.Add((coming[next], Join(lobby, $"{step}", coming[next])));
                        coming.RemoveAt(next);
                    }

                    // Only people are counted. Someone who left is no longer in the list, although
                    // his character stays in the lobby as a bot. There may be no team at all when
                    // nobody is here.
                    var teams = here.GroupBy(static member => member.Player.Profile!.TeamId).Select(static team => team.Count()).ToArray();
                    Assert.InRange(teams.Length, 0, (int)mode.TotalTeams);
                    Assert.All(teams, people => Assert.InRange(people, 1, (int)mode.TeamSize));
                    Assert.All(here.GroupBy(static member => member.Party), static party => Assert.Single(party.Select(static member => member.Player.Profile!.TeamId).Distinct()));
                }

                if (mode.TotalTeams != 2)
                    continue;

                // All sums that parties can make on one side.
                var sums = here.GroupBy(static member => member.Party).Aggregate(new[] { 0 }, static (sums, party) => [.. sums, .. sums.Select(sum => sum + party.Count())]);
                // Up to here each player kept the team that he got on arrival. Balancing may move
                // parties, so the best split is compared only afterwards.
                lobby.Balance();
                // The larger side must be as small as whole parties allow. Parties of 3, 2 and 1
                // give the sums 0 to 6, and the best is 3 against 3. Parties of 3 and 1 can do no
                // better than 3 against 1.
                Assert.Equal(sums.Min(sum => Math.Max(sum, here.Count - sum)), here.GroupBy(static member => member.Player.Profile!.TeamId).Max(static side => side.Count()));
            }
        });
    }

    /// <summary>
    /// The team is sought before the player is added, because the profile that he brings along
    /// already has to name it.
    /// </summary>
    private static PlayerController Join(MatchMaker lobby, string name, string party)
    {
        var player = new SceneObject(name).AddComponent<PlayerController>();
        player.SetupProfile(new PlayerProfile(name, name, "frog", lobby.FindTeam(name, party)));
        lobby.AddPlayer(player.SceneObject);
        return player;
    }

    /// <summary>One player leaves the lobby, one of the friends comes after the start, and a stranger loses the connection for a while.</summary>
    [Theory]
    [MemberData(nameof(Modes))]
    public void Each_who_plays_gets_one_result_beside_his_friends(string gameMode)
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 5, gameMode: gameMode);
        List<string> results = [];
        // Notes who is reported, and accepts each report so that it is not sent again.
        match.Cluster.Answers["metagame.matchRemote.playerExitRoom"] = report =>
        {
            results.Add(((PlayerExitArgs)report).PlayerID);
            return new PlayerExitAnswer { Code = "QOR-200" };
        };
        var (stranger, leaver) = (Come("stranger"), Come("leaver"));
        match.Wait(1);
        var mode = match.Referee.Mode;
        string[] friends = [.. Enumerable.Range(1, (int)mode.TeamSize).Select(static number => $"friend {number}")];
        // The party has to be known before a friend is announced. In a team of three, friends 2
        // and 3 come to the lobby and friend 1 after the start. In a team of one, nobody comes
        // early.
        foreach (var friend in friends)
            match.Parties[friend] = "friends";

        Visitor[] early = [.. friends.Skip(1).Select(Come)];
        // He goes about one second into a lobby of five, so he never plays and must be missing
        // from the results below.
        leaver.Side.Run(leaver.Client.Leave);
        match.Wait(8);
        Assert.Equal(MatchState.Running, match.Referee.State);
        // Stopping only cuts the connection. Joining again under the same name later gives him his
        // character back.
        stranger.Side.Run(stranger.Client.Stop);
        var late = Come(friends[0]);
        match.Wait(1);
        var back = match.Join("stranger");

        var (table, players) = (match.Referee.TeamManager, match.Referee.PlayersCollection.AllInGamePlayers.Select(static player => player.GetComponent<PlayerController>()!).ToArray());
        // Bots count here too: each team is full, whoever of the people came late or went away.
        Assert.Equal(Enumerable.Repeat((int)mode.TeamSize, (int)mode.TotalTeams), players.GroupBy(player => table.GetTeamId(player.NetId)).Select(static team => team.Count()));
        Assert.Single(players.Where(player => friends.Contains(player.PlayerId)).Select(player => table.GetTeamId(player.NetId)).Distinct());
        // The same NetId is looked up in the server's table and in each client's own. This
        // includes the two clients that connected after the start and had to be told of teams
        // formed earlier.
        foreach (var visitor in (Visitor[])[.. early, late, back])
            visitor.Side.Run(() => Assert.All(players, player => Assert.Equal(table.GetTeamId(player.NetId), GameCore.TeamManager!.GetTeamId(player.NetId))));

        // Players who are knocked down need several blows.
        for (var blow = 0; blow < 5 && match.Referee.State == MatchState.Running; blow++)
            End(match, winner: friends[0]);

        match.Wait(3);
        // The whole list is compared, so a second report for anyone would fail as well as a
        // missing one. The leaver gets none.
        Assert.Equal([.. friends, "stranger"], results.Order());

        Visitor Come(string name)
        {
            var visitor = match.Announce(name);
            visitor.Connect();
            return visitor;
        }
    }

    [Fact]
    public void Who_leaves_the_lobby_makes_room_for_others()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 20, gameMode: "deathmatch");
        var early = Enumerable.Range(0, 9).Select(i => match.Announce($"early {i}")).ToArray();
        foreach (var visitor in early)
            visitor.Connect();

        match.Wait(1);
        // A death match has ten places. Nine come, one goes and two more follow, which makes ten.
        // If the leaver still counted, the last would be the eleventh and find no place.
        early[0].Side.Run(early[0].Client.Leave);
        match.Wait(0.5);
        var late = Enumerable.Range(0, 2).Select(i => match.Announce($"late {i}")).ToArray();
        foreach (var visitor in late)
            visitor.Connect();

        match.Wait(1);
        Assert.All(late, static visitor => Assert.True(visitor.Own.Exists()));
    }

    /// <summary>
    /// A death match is not won by felling the others, since they return, so it is ended through
    /// the cheats, which have to be enabled first. In other modes one call may only knock players
    /// down, which is why the caller repeats it.
    /// </summary>
    private static void End(OpenMatch match, string winner)
    {
        if (match.Referee.MatchBehaviour is not DeathMatchBehaviour)
        {
            match.LetWin(winner);
            return;
        }

        match.ServerSide.Run(() =>
        {
            Runtime.Current.Get<ServerDefines>().CheatsEnabled = true;
            match.Referee.Cheats.FinishDeathmatch(match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject(winner)!, isWon: true);
        });
    }
}
