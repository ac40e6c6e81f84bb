/*
 * Tests how the server admits players, from connecting to loading the arena. Each test builds a
 * JoiningWorld, lets clients knock with a token and an id, and moves the virtual clock with Wait.
 * Results are read from two logs: the world's holds the events that the match gets, and a client's
 * holds what that client was told. The scripted cluster plays the metagame server: its answers can
 * be held back, and its calls are listed to show whether it was asked.
 */
using Engine.Network;
using Game.Match.Network;
using Protos;

namespace Game.Match.Tests.Network;

public class JoiningTests
{
    private const string EnterRoute = "metagame.playerRemote.playerEnterRoom";

    [Fact]
    public void A_player_is_let_in_half_a_second_after_connecting()
    {
        using var world = new JoiningWorld();
        var ann = world.Knock("token-ann", "ann");
        world.Wait(0.4);
        Assert.Equal(["connected"], ann.Heard);
        Assert.Empty(world.Heard);

        // The clock now stands at about 0.9 seconds, so the player was admitted somewhere between
        // 0.4 and 0.9.
        world.Wait(0.5);
        // Team and seconds come from the metagame server's scripted answer.
        Assert.Equal(["ready ann of team in 4"], world.Heard);
        Assert.Equal("ann", world.Server.GetPlayerProfileAnswer("ann")!.Name);
        Assert.Null(world.Server.GetPlayerProfileAnswer("bob"));
    }

    /// <summary>
    /// The first token names no player. The last is valid but belongs to bob, so it does not prove
    /// the id ann.
    /// </summary>
    [Theory]
    [InlineData("stolen", "ann")]
    [InlineData("", "ann")]
    [InlineData("token-bob", "ann")]
    public void Whoever_cannot_prove_to_be_a_player_is_sent_away(string token, string id)
    {
        using var world = new JoiningWorld();
        var stranger = world.Knock(token, id);
        world.Wait(1);

        // The order matters: the client has to hear the reason before its connection is closed.
        Assert.Equal(["connected", "error PlayerNotAuthorized_01", "disconnected ServerInternalError"], stranger.Heard);
        Assert.Empty(world.Heard);
        Assert.Equal(0, world.Server.ClientsConnected);
    }

    [Fact]
    public void The_match_goes_on_while_somebody_waits_at_the_door()
    {
        using var world = new JoiningWorld();
        var thought = new TaskCompletionSource();
        // Answers are held back until this task completes, so both players stay undecided.
        world.Cluster.Thinking = thought.Task;
        world.Knock("token-ann", "ann");
        var bob = world.Knock("token-bob", "bob");
        world.Wait(1);
        Assert.Empty(world.Heard);

        // The match never hears of a player who disconnects before the metagame server has answered.
        bob.Side.Run(bob.Side.NetworkClient.Disconnect);
        world.Wait(0.5);
        // Both answers are released at once, but only ann is still connected to be let in.
        thought.SetResult();
        world.Wait(0.5);
        Assert.Equal(["ready ann of team in 4"], world.Heard);
    }

    [Fact]
    public void Nobody_is_sent_away_while_the_metagame_server_thinks_about_him_and_not_long_after()
    {
        using var world = new JoiningWorld();
        var thought = new TaskCompletionSource();
        world.Cluster.Thinking = thought.Task;
        world.Knock("token-ann", "ann");
        // Even after 5.4 seconds without an answer she must still be connected.
        world.Wait(5.4);
        Assert.Equal(1, world.Server.ClientsConnected);
        thought.SetResult();
        world.Wait(0.5);
        Assert.Equal(["ready ann of team in 4"], world.Heard);

        // This task never completes, so bob never gets an answer. After 8 seconds only ann is
        // left.
        world.Cluster.Thinking = new TaskCompletionSource().Task;
        world.Knock("token-bob", "bob");
        world.Wait(8);
        Assert.Equal(1, world.Server.ClientsConnected);
    }

    /// <summary>A client that guesses tokens must not be able to flood the metagame server.</summary>
    [Fact]
    public void Nobody_has_more_than_one_token_looked_up()
    {
        using var world = new JoiningWorld();
        var eve = world.Knock("token-eve", "eve");
        world.Wait(1);
        for (var guess = 0; guess < 5; guess++)
            eve.Side.Run(() => eve.Side.NetworkClient.Send(new GameNetworkPlayerReadyMsg($"guess {guess}", "ann", "")));

        world.Wait(0.2);
        Assert.Equal(["ready eve of team in 4"], world.Heard);
        // Counts only calls to this route. The five guesses, each with another token, must add
        // none.
        Assert.Single(world.Cluster.Calls, EnterRoute);
    }

    [Fact]
    public void A_connection_stays_the_player_it_was_let_in_for()
    {
        using var world = new JoiningWorld();
        world.Knock("token-ann", "ann");
        var bob = world.Knock("token-bob", "bob");
        world.Wait(1);
        // Drops the events of joining, so that the following checks see only what bob's messages
        // cause.
        world.Heard.Clear();

        bob.Side.Run(() => bob.Side.NetworkClient.Send(new GameNetworkPlayerLoadedMsg("token-ann", "ann")));
        world.Wait(0.2);
        // The message carries ann's token and id, yet the event names bob: the server goes by the
        // connection and not by the message.
        Assert.Equal(["loaded bob"], world.Heard);

        bob.Side.Run(() => bob.Side.NetworkClient.Send(new GameNetworkPlayerReadyMsg("token-ann", "ann", "")));
        world.Wait(0.2);
        Assert.Equal(["loaded bob"], world.Heard);
        Assert.Contains("error PlayerNotAuthorized_01", bob.Heard);
    }

    [Fact]
    public void Nobody_loads_an_arena_without_having_been_let_in()
    {
        using var world = new JoiningWorld();
        var eve = world.Knock("token-eve", "eve");
        // This is shorter than the time it takes to be let in, so the connection exists but has no
        // player yet.
        world.Wait(0.2);
        eve.Side.Run(() => eve.Side.NetworkClient.Send(new GameNetworkPlayerLoadedMsg("token-eve", "eve")));
        world.Wait(0.2);

        Assert.Empty(world.Heard);
        Assert.Contains("error PlayerNotAuthorized_01", eve.Heard);
    }

    [Fact]
    public void A_player_who_comes_back_needs_no_second_answer()
    {
        using var world = new JoiningWorld();
        var ann = world.Knock("token-ann", "ann");
        world.Wait(1);
        ann.Side.Run(ann.Client.Stop);
        world.Wait(0.2);
        ann.Side.Run(ann.Connect);
        world.Wait(1);

        Assert.Equal(["ready ann of team in 4", "ready ann of team in 4"], world.Heard);
        // The second entry is served from what the server already knows, so the metagame server
        // was asked only once.
        Assert.Single(world.Cluster.Calls, EnterRoute);
    }

    [Fact]
    public void Players_learnt_from_the_metagame_are_let_in_without_asking()
    {
        using var world = new JoiningWorld();
        world.Cluster.Answers["metagame.playerRemote.getMatchPlayers"] = static _ => new GetMatchPlayersAnswer
        {
            Players = { new MatchPlayer { AccessToken = "secret", TeamId = "pack", Profile = new GetPlayerProfileAnswer { Id = "cleo" } } },
        };
        // Makes the server fetch the list of players that was scripted above.
        world.AsServer(world.Server.GetConnectedPlayers);

        // An account that never comes would otherwise keep its place.
        Assert.Empty(world.Server.DescribePlayers());

        // This token does not have the form that the scripted enter route accepts, so only the
        // fetched list can let cleo in.
        world.Knock("secret", "cleo");
        world.Wait(1);

        // The fetched entry has no estimated time, hence the 0.
        Assert.Equal(["ready cleo of pack in 0"], world.Heard);
        Assert.Equal("cleo", Assert.Single(world.Server.DescribePlayers()).Id);
        Assert.DoesNotContain(EnterRoute, world.Cluster.Calls);
    }

    [Fact]
    public void The_arena_is_named_once()
    {
        using var world = new JoiningWorld();
        world.Server.PlayerReadyHandler += (_, _, _, _, connection) =>
        {
            connection.Send(new SceneMessage("Savanna"));
            connection.Send(new SceneMessage("Savanna"));
        };
        var ann = world.Knock("token-ann", "ann");
        world.Wait(1);
        // The handler sends the same scene twice, but the client may report it only once.
        Assert.Equal(["connected", "scene Savanna"], ann.Heard);
    }

    [Fact]
    public void A_restart_doubles_no_handler()
    {
        using var world = new JoiningWorld();
        world.AsServer(() =>
        {
            world.Server.StopServer();
            return world.Server.StartServer(7788, isLocal: false);
        });
        world.Knock("token-ann", "ann");
        world.Wait(1);
        // Handlers registered twice would log the same player twice. The port is the one that the
        // world's clients connect to.
        Assert.Single(world.Heard);
        Assert.Equal(1, world.Server.ClientsConnected);
    }

    [Fact]
    public void A_lost_server_is_told_and_an_error_without_connection_ends_nothing()
    {
        using var world = new JoiningWorld();
        var ann = world.Knock("token-ann", "ann");
        world.Wait(1);
        world.AsServer(world.Server.StopServer);
        world.Wait(1);
        Assert.Equal("connected", ann.Heard[0]);
        // Apart from connecting, the client hears exactly one thing. An additional error or a
        // second disconnect would fail here, while the reason given is left open.
        Assert.StartsWith("disconnected ", Assert.Single(ann.Heard, static heard => heard != "connected"), StringComparison.Ordinal);
    }
}
