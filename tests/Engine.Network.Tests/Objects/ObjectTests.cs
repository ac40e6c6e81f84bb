/*
 * Checks the life of networked objects: who sees them, who owns them, how components find their
 * counterparts, and what remains after a disconnect or restart. A test changes something with the
 * server's runtime entered, mostly through OnServer, and then steps the world, since clients learn
 * of it only through messages. The number of steps is the time allowed for these to arrive. Types
 * without a template of their own in the world are made known to the clients by Register before
 * the first step that must show them.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Network.Tests.Objects;

public class ObjectTests
{
    [Fact]
    public void Objects_appear_move_to_their_place_and_go()
    {
        using var world = new World(clients: 2);
        var animal = world.Spawn<Animal>(position: new Vector3(1, 2, 3));
        world.Step(2);
        var seen = world.OnClient(animal);
        Assert.Equal(new Vector3(1, 2, 3), seen.Transform.Position);
        Assert.True(seen.IsClient && !seen.IsServer && !seen.IsLocalPlayer);

        var netId = animal.NetId;
        OnServer(world, () => world.Server.Unspawn(animal.SceneObject));
        world.Step(2);
        Assert.False(seen.Exists());
        // Unspawning takes the object from the network only: the client's copy is gone, while the
        // server's object still exists.
        Assert.True(animal.Exists() && !animal.IsServer);

        // An object that is destroyed without a call of Unspawn disappears on the client, too.
        var other = world.Spawn<Animal>();
        world.Step(2);
        OnServer(world, other.SceneObject.Destroy);
        world.Step(3);
        Assert.Empty(world.Clients[0].Get<NetworkClient>().Objects);
        Assert.NotEqual(0u, netId);
    }

    [Fact]
    public void Strangers_see_nothing_until_they_are_admitted()
    {
        using var world = new World(clients: 1);
        // Set after the first client has joined, so only the client added below has to wait for
        // Admit.
        world.Server.RequiresAdmission = true;
        var animal = world.Spawn<Animal>();
        world.AddClient();
        world.Step(3);
        Assert.NotNull(world.FindOnClient(animal, 0));
        Assert.Null(world.FindOnClient(animal, 1));

        OnServer(world, () => world.Server.Admit(world.ConnectionOf(1)));
        world.Step(2);
        Assert.NotNull(world.FindOnClient(animal, 1));
    }

    [Fact]
    public void Components_decide_who_observes()
    {
        using var world = new World(clients: 2, host: true);
        var fox = world.Spawn<Fox>(prepare: fox => fox.Friends.Add(world.ConnectionOf(1)));
        // Must precede the step, because a client needs the template to create the fox when the
        // spawn message arrives.
        Register<Fox>(world);
        world.Step(2);
        Assert.Null(world.FindOnClient(fox, 0));
        Assert.Equal([false], fox.LocalVisibility);

        fox.Friends.Clear();
        // Besides client 0 this adds the host's own connection, which the change of local
        // visibility from false to true shows.
        fox.Friends.UnionWith([world.ConnectionOf(0), world.Server.Connections[0]]);
        OnServer(world, () => world.Server.RebuildObservers(fox.Identity));
        world.Step(2);
        Assert.NotNull(world.FindOnClient(fox, 0));
        Assert.Null(world.FindOnClient(fox, 1));
        Assert.Equal([false, true], fox.LocalVisibility);
    }

    [Theory]
    [InlineData(false, "sleeps 2")]
    [InlineData(true)]
    public void Who_observes_later_receives_what_lasts(bool isOver, params string[] seen)
    {
        using var world = new World();
        var fox = world.Spawn<Fox>();
        Register<Fox>(world);
        OnServer(world, () =>
        {
            // Nobody observes the fox yet, so these calls reach no one now. The later observer
            // gets only the last of them, or none once RpcWake has ended it; the empty params
            // array stands for that case.
            fox.RpcSleep(1);
            fox.RpcSleep(2);
            if (isOver)
                fox.RpcWake();

            fox.Friends.Add(world.ConnectionOf(0));
            world.Server.RebuildObservers(fox.Identity);
        });
        world.Step(3);
        Assert.Equal(seen, world.FindOnClient(fox, 0)!.Seen);
    }

    [Fact]
    public void Who_has_left_is_not_kept_by_the_last_question_who_observes()
    {
        using var world = new World();
        // Done in a method of its own, so that no local variable of this one keeps the connection
        // alive during the collection.
        var connection = ObserveAndLeave(world);
        GC.Collect();
        Assert.False(connection.IsAlive);
    }

    /// <summary>
    /// Inlining would move the locals into the caller, where they could keep the connection
    /// reachable.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference ObserveAndLeave(World world)
    {
        var fox = world.Spawn<Fox>();
        fox.Friends.Add(world.ConnectionOf(0));
        OnServer(world, () => world.Server.RebuildObservers(fox.Identity));
        // Removes the fox's own reference after the rebuild has used it. Whatever still holds the
        // connection then belongs to the server.
        fox.Friends.Clear();
        var connection = new WeakReference(world.ConnectionOf(0));
        using (world.Clients[0].Enter())
            world.Clients[0].Get<NetworkClient>().Disconnect();

        world.Step(3);
        return connection;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Components_attached_to_a_live_object_find_each_other(bool serverFirst)
    {
        using var world = new World();
        var animal = world.Spawn<Animal>();
        world.Step(2);

        Collar? worn = null;
        Collar? seen = null;
        void OnServerSide() => OnServer(world, () =>
        {
            worn = animal.AddComponent<Collar>();
            worn.Number = 4;
            worn.RpcRing();
        });
        void OnClientSide()
        {
            using (world.Clients[0].Enter())
            {
                // The client has another component before the collar: the position must not matter.
                world.OnClient(animal).SceneObject.AddComponent<Fox>();
                seen = world.OnClient(animal).SceneObject.AddComponent<Collar>();
            }
        }

        if (serverFirst)
            OnServerSide();
        else
            OnClientSide();

        // During these steps only one side has the collar, so state or calls may arrive before
        // there is a component to take them.
        world.Step(3);
        if (serverFirst)
            OnClientSide();
        else
            OnServerSide();

        world.Step(3);
        Assert.Equal(4, seen!.Number);
        worn!.Number = 5;
        OnServer(world, worn.RpcRing);
        world.Step(4);
        Assert.Equal(5, seen.Number);
        // One ring was called when the collar was attached and one after both sides had it. Each
        // must arrive exactly once, whichever side was first.
        Assert.Equal(2, seen.Heard.Count(static line => line == "ring"));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_component_is_shown_though_others_asked_for_it_first()
    {
        using var world = new World();
        var animal = world.Spawn<Animal>();
        world.Step(2);
        OnServer(world, () => animal.AddComponent<Collar>().Number = 4);
        // Asks for the list right after the collar was added: a list remembered from before would
        // still hold one component.
        Assert.Equal(2, animal.Identity.Behaviours.Count);
        world.Step(2);
        Collar seen = null!;
        using (world.Clients[0].Enter())
            seen = world.OnClient(animal).SceneObject.AddComponent<Collar>();

        // The client's list, too, is read before the collar's state arrives, and this early
        // question must not keep the state from it.
        Assert.Equal(2, world.OnClient(animal).Identity.Behaviours.Count);
        world.Step(3);
        Assert.Equal(4, seen.Number);
    }

    [Fact]
    public void A_client_has_one_player_that_another_can_replace()
    {
        using var world = new World(clients: 2);
        var first = world.Spawn<Animal>();
        var second = world.Spawn<Animal>();
        var connection = world.ConnectionOf(0);
        OnServer(world, () => Assert.True(world.Server.AddPlayer(connection, first.SceneObject)));
        world.Step(2);
        Assert.Equal(["client 100", "player"], world.OnClient(first).Heard);
        Assert.Equal(["client 100"], world.OnClient(first, 1).Heard);

        // A connection that has a player refuses a second one; only ReplacePlayer changes it, and
        // it also takes the connection from the first object.
        OnServer(world, () => Assert.False(world.Server.AddPlayer(connection, second.SceneObject)));
        OnServer(world, () => Assert.True(world.Server.ReplacePlayer(connection, second.SceneObject)));
        world.Step(2);
        Assert.True(world.OnClient(second).IsLocalPlayer && !world.OnClient(first).IsLocalPlayer);
        Assert.Equal(second.Identity, connection.Player);
        Assert.Null(first.Connection);
    }

    [Fact]
    public void Who_gives_away_a_helper_keeps_the_own_player()
    {
        using var world = new World(clients: 2);
        var (giver, taker) = (world.ConnectionOf(0), world.ConnectionOf(1));
        var player = world.Spawn<Animal>();
        OnServer(world, () => world.Server.AddPlayer(giver, player.SceneObject));
        // The helper belongs to the giver without being its player. Taking it away must therefore
        // not clear the giver's Player.
        var helper = world.Spawn<Animal>(giver);
        OnServer(world, () => world.Server.AddPlayer(taker, helper.SceneObject));
        Assert.Equal(player.Identity, giver.Player);
        Assert.Equal(taker, helper.Connection);
    }

    [Fact]
    public void Templates_can_have_handlers_of_their_own()
    {
        using var world = new World();
        using (world.Clients[0].Enter())
        {
            // One object serves both rounds. It must survive being taken, and the second spawn
            // must overwrite what the first left: Number is 5 and then 6.
            var pooled = new SceneObject("Pooled");
            pooled.AddComponent<NetworkIdentity>();
            pooled.AddComponent<Collar>();
            List<string> heard = [];
            world.Clients[0].Get<NetworkClient>().RegisterSpawnHandler(
                NetworkIdentity.IdOf(nameof(Collar)),
                position =>
                {
                    heard.Add($"create {position.X}");
                    return pooled;
                },
                taken => heard.Add($"take {taken.Name}"));

            for (var round = 0; round < 2; round++)
            {
                var collar = world.Spawn<Collar>(position: new Vector3(round, 0, 0), prepare: collar =>
                {
                    collar.Number = round + 5;
                    collar.Transform.Rotation = Rotation.Yaw(90);
                });
                world.Step(2);
                Assert.Equal(collar.Transform.Rotation, pooled.Transform.Rotation);
                Assert.Equal(round + 5, pooled.GetComponent<Collar>()!.Number);
                // Destroying the server's object makes the client call the second handler, which
                // here only notes the name and leaves the pooled object alive.
                OnServer(world, () => world.Server.Destroy(collar.SceneObject));
                world.Step(2);
            }

            Assert.Equal(["create 0", "take Pooled", "create 1", "take Pooled"], heard);
        }
    }

    [Fact]
    public void Objects_of_a_scene_wait_for_the_server()
    {
        using var world = new World();
        var onServer = Place(world.ServerRuntime);
        var client = world.AddClient();
        var onClient = Place(client);
        world.Step(4);
        Assert.False(onClient.SceneObject.ActiveSelf);

        OnServer(world, world.Server.SpawnSceneObjects);
        onServer.Health = 3;
        world.Step(2);
        Assert.True(onClient.SceneObject.ActiveSelf);
        Assert.Equal(3, onClient.Health);

        static Animal Place(Runtime runtime)
        {
            using (runtime.Enter())
            {
                var placed = new SceneObject("Gate");
                // Both sides place their own object with the same number, by which the server's
                // spawn finds the client's one.
                placed.AddComponent<NetworkIdentity>().SceneId = 12;
                return placed.AddComponent<Animal>();
            }
        }
    }

    [Fact]
    public void Who_leaves_is_forgotten_and_may_come_back()
    {
        using var world = new World(clients: 2);
        var animal = world.Spawn<Animal>(world.ConnectionOf(0));
        world.Step(2);
        List<NetworkConnection> gone = [];
        world.Server.Disconnected += gone.Add;
        using (world.Clients[0].Enter())
        {
            var client = world.Clients[0].Get<NetworkClient>();
            client.Disconnect();
            client.DestroyObjects();
            // The server learns of the departure in these steps; only then are the owner cleared
            // and the observers down to the other client.
            world.Step(2);
            Assert.Single(gone);
            Assert.Null(animal.Connection);
            Assert.Single(animal.Identity.Observers);

            client.Connect("server", 7788);
        }

        // Changed after the reconnect, so the value can reach this client only through its new
        // connection.
        animal.Health = 1;
        world.Step(4);
        Assert.Equal(1, world.OnClient(animal).Health);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_server_can_stop_and_start_again(bool graceful)
    {
        using var world = new World(clients: 2, host: true);
        world.Spawn<Animal>();
        world.Step(2);
        var lost = 0;
        foreach (var runtime in world.Clients)
            runtime.Get<NetworkClient>().Disconnected += () => lost++;

        OnServer(world, () =>
        {
            world.Server.Stop(graceful);
            Assert.Empty(world.Server.Connections);
            Assert.True(world.Server.Start(7788));
        });
        // After a graceful stop the clients know within three steps. Otherwise they have to notice
        // the loss themselves, which takes much longer, although the server has already started
        // again on the same port.
        world.Step(graceful ? 3 : 120);
        Assert.Equal(2, lost);
    }

    [Fact]
    public void A_match_inside_one_program_needs_no_transport()
    {
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        var server = runtime.Get<NetworkServer>();
        var client = runtime.Get<NetworkClient>();
        Assert.True(server.Start(0, listen: false));
        List<string> heard = [];
        // Expects the connection to be ready already when the handler runs.
        server.RegisterHandler<ReadyMessage>((connection, _) => heard.Add($"ready {connection.IsReady}"));
        server.RegisterHandler<Report>((connection, report) => connection.Send(new ErrorMessage(3, report.Text)));
        client.RegisterHandler<ErrorMessage>((_, error) => heard.Add(error.ToString()));
        client.ConnectLocal();
        client.Ready();
        client.Send(new Report("x"));
        // Two frames have to be enough for the report to reach the server and its answer to come
        // back.
        runtime.Frame(World.Tick);
        runtime.Frame(World.Tick);
        Assert.Equal(["ready True", "[ErrorMessage:3] x"], heard);
        Assert.Null(runtime.Find<ITransport>());
    }

    [Fact]
    public void A_pooled_object_can_be_spawned_again_before_it_is_taken_away()
    {
        using var world = new World();
        var animal = world.Spawn<Animal>();
        world.Step(2);
        var before = animal.NetId;
        // The object is still spawned at this point. It gets a new number, and the client must end
        // with one object, not with the old and the new one.
        OnServer(world, () => world.Server.Spawn(animal.SceneObject));
        world.Step(2);
        Assert.NotEqual(before, animal.NetId);
        Assert.Single(world.Clients[0].Get<NetworkClient>().Objects);
    }

    [Fact]
    public void The_numbers_of_objects_begin_anew_with_each_match()
    {
        using var world = new World();
        var first = world.Spawn<Animal>().NetId;
        OnServer(world, () =>
        {
            world.Server.Stop();
            Assert.True(world.Server.Start(port: 7789));
        });
        // The restarted server must give its first object the number that the first object had
        // before.
        Assert.Equal(first, world.Spawn<Animal>().NetId);
    }

    private static void Register<T>(World world) where T : NetworkBehaviour, new()
    {
        // Reaches only the clients that exist at the time of the call; one that is added later has
        // no such template.
        foreach (var runtime in world.Clients)
        {
            var template = SceneObject.CreateTemplate(typeof(T).Name);
            template.AddComponent<NetworkIdentity>();
            template.AddComponent<T>();
            runtime.Get<NetworkClient>().RegisterTemplate(template);
        }
    }

    private static void OnServer(World world, Action action)
    {
        // The scope ends even if an assertion inside the action throws.
        using (world.ServerRuntime.Enter())
            action();
    }
}
