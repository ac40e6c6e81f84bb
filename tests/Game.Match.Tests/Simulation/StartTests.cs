/*
 * Follows a networked component from awake to ready on servers, clients and hosts, and on to its
 * unspawning. The tests register a prefab with a Cub, spawn it in a MatchWorld and advance the
 * ticks by hand. Cub logs its callbacks in Story and counts its ticks and hook calls, so order and
 * number can be compared exactly. Code that touches one side's objects mostly goes through that
 * side's Run.
 */
using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Tests.Simulation;

public sealed class StartTests
{
    [Fact]
    public void A_component_is_ready_once_all_its_starts_have_been()
    {
        using var world = new MatchWorld(clients: 2);
        world.Register(nameof(Cub), static cub => cub.AddComponent<Cub>());
        var cub = world.SpawnPlayer<Cub>(nameof(Cub), world.Clients[0]);
        world.Ticks(3);

        // Each side hears only of its own roles: "player" appears on the owning client alone, and
        // "start ready" comes after the roles everywhere.
        Assert.Equal("awake server start ready", cub.Story);
        Assert.Equal("awake client player start ready", world.Clients[0].Find(cub).Story);
        Assert.Equal("awake client start ready", world.Clients[1].Find(cub).Story);
        Assert.True(cub.IsConnectionReady);
        Assert.All([cub, world.Clients[0].Find(cub), world.Clients[1].Find(cub)], static each => Assert.True(each.TickCount > 0));
    }

    [Theory]
    [InlineData(false, "awake server client player start ready")]
    [InlineData(true, "awake server client player start ready")]
    public void A_host_waits_for_both_roles_whatever_comes_last(bool engineFirst, string story)
    {
        using var world = new MatchWorld(clients: 0, host: true);
        world.Register(nameof(Cub), static cub => cub.AddComponent<Cub>());
        Cub cub;
        if (engineFirst)
        {
            // Instantiated without being spawned, so the ticks that follow pass while the network
            // does not know the object, and nothing but "awake" is logged.
            cub = world.Server.Run(() => world.Server.Instantiate(nameof(Cub), default).GetComponent<Cub>()!);
            world.Ticks(2);
            Assert.Equal("awake", cub.Story);
            world.Server.Run(() => world.Server.NetworkServer.AddPlayer(world.Server.Connection!, cub.SceneObject));
            // With those ticks already gone by, start and ready follow as soon as the server and
            // client roles are there, and the player role comes after them.
            story = "awake server client start ready player";
        }
        else
        {
            cub = world.SpawnPlayer<Cub>(nameof(Cub), world.Server);
        }

        world.Ticks(2);
        Assert.Equal(story, cub.Story);
    }

    [Fact]
    public void On_a_host_change_hooks_wait_until_the_component_is_ready()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        world.Register(nameof(Cub), static cub => cub.AddComponent<Cub>());
        var cub = world.Spawn<Cub>(nameof(Cub));
        world.Server.Run(() => cub.Age = 1);
        Assert.Equal((1, 0), (cub.Age, cub.HookCount));

        world.Ticks(1);
        world.Server.Run(() => cub.Age = 2);
        // Two changes but one hook call in total: the change made before the component was ready
        // is not made up for later.
        Assert.Equal((2, 1), (cub.Age, cub.HookCount));
    }

    [Fact]
    public void Only_enabled_components_take_part()
    {
        using var world = new MatchWorld(clients: 0);
        world.Register(nameof(Cub), static cub => cub.AddComponent<Cub>());
        var cub = world.Spawn<Cub>(nameof(Cub));
        // Disabling from within the start does not cut it short, so the story still reaches
        // "ready", but ticks stop until the component is enabled again.
        world.Server.Run(() => cub.AddStartHandler(_ => cub.Enabled = false));
        world.Ticks(3);
        Assert.Equal("awake server start ready", cub.Story);
        var ticks = cub.TickCount;
        world.Ticks(2);
        Assert.Equal(ticks, cub.TickCount);

        world.Server.Run(() => cub.Enabled = true);
        world.Ticks(2);
        Assert.Equal(ticks + 2, cub.TickCount);
    }

    [Fact]
    public void Unspawning_takes_the_object_from_everybody()
    {
        using var world = new MatchWorld();
        world.Register(nameof(Cub), static cub => cub.AddComponent<Cub>());
        var cub = world.Spawn<Cub>(nameof(Cub));
        world.Ticks(3);
        var seen = world.Clients[0].Find(cub);
        // Unspawning on a client has no effect; the object stays until the server takes it away.
        world.Clients[0].Run(seen.Unspawn);
        world.Ticks(3);
        Assert.True(seen.Exists());

        // With ticks of 0.05 seconds the delay lasts four. After two the object must still be
        // there, and the six that follow leave room for the message to reach the client.
        world.Server.Run(() => cub.UnspawnAfterDelay(0.2f));
        world.Ticks(2);
        Assert.True(seen.Exists());
        world.Ticks(6);
        Assert.False(seen.Exists() || cub.Exists());
    }

    /// <summary>Otherwise nobody would see short shots after a lost packet.</summary>
    [Fact]
    public void An_object_that_is_over_when_it_arrives_starts_all_the_same()
    {
        using var world = new MatchWorld();
        world.Register(nameof(Cub), static cub => cub.AddComponent<Cub>());
        // The original delegate is kept in a local, both to call it from the replacement, which
        // would otherwise call itself, and to put it back later.
        var (client, run) = (world.Clients[0], world.RunFrame);
        world.RunFrame = (side, seconds) =>
        {
            if (side != client)
                run(side, seconds);
        };
        var cub = world.Spawn<Cub>(nameof(Cub));
        world.Ticks(2);
        // The client has run no frame since the spawn, so it gets the spawn and the unspawn
        // together once its frames resume.
        world.Server.Run(cub.Unspawn);
        world.Ticks(2);
        world.RunFrame = run;
        world.Ticks(1);
        // Looked up by type in the client's own scenes, as the server's object is already
        // unspawned. It must be found after this first tick and be gone two ticks later.
        var seen = client.Run(static () => Assert.Single(Runtime.Current.Scenes.FindAll<Cub>()));
        world.Ticks(2);
        Assert.Equal("awake client start ready", seen.Story);
        Assert.False(seen.Exists());
    }

    [Fact]
    public void A_holder_tells_of_a_component_that_is_set_and_of_its_start()
    {
        using var world = new MatchWorld(clients: 0);
        world.Register(nameof(Cub), static cub => cub.AddComponent<Cub>());
        var heard = new List<string>();
        var holder = new NetworkBehaviourHolder<Cub>();
        holder.AddSetHandler(() => heard.Add("set"));
        holder.AddStartHandler(() => heard.Add("start"));
        var cub = world.Spawn<Cub>(nameof(Cub));
        world.Server.Run(() => holder.Behaviour = cub);
        Assert.Equal(["set"], heard);
        world.Ticks(1);
        // A handler added after the start is called at once.
        holder.AddStartHandler(() => heard.Add("late"));
        Assert.Equal(["set", "start", "late"], heard);

        heard.Clear();
        holder.Behaviour = null;
        holder.Behaviour = cub;
        holder.Behaviour = cub;
        // Setting null is reported as a set, setting the component again gives a set and the start
        // at once since it is already started, and setting the same one twice gives nothing.
        Assert.Equal(["set", "set", "start", "late"], heard);
    }
}
