/*
 * Server and clients change at random for 600 ticks over a network with delay, jitter and loss.
 * Then the world runs on without changes until messages have settled, and each client is compared
 * with the server connection that matches it. One seeded Random drives the changes on both sides,
 * so adding or moving a draw alters everything that follows it. Besides equal state, the test
 * demands an empty log, since calls that cross with removals and reconnections are no cause for a
 * warning.
 */
namespace Engine.Network.Tests.Objects;

/// <summary>Objects, observers, owners, components and clients come and go at random. At the end, each client must know exactly the objects it observes.</summary>
public class ChurnTests
{
    private const int Ticks = 600;

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void Everybody_ends_with_what_they_may_see(int seed, bool host)
    {
        using var world = new World(clients: 4, new NetworkConditions { Delay = 0.06, Jitter = 0.05, Loss = 0.05 }, host);
        foreach (var client in world.Clients)
            Register(client);

        var random = new Random(seed);
        List<Wolf> wolves = [];
        for (var tick = 0; tick < Ticks; tick++)
        {
            using (world.ServerRuntime.Enter())
            {
                for (var count = random.Next(4); count > 0; count--)
                    ChangeServer(world, wolves, random);
            }

            foreach (var client in world.Clients)
                ChangeClient(client, random);

            world.Step();
        }

        // Lets late messages arrive and reconnecting clients catch up before anything is compared.
        world.Step(100);
        foreach (var client in world.Clients)
        {
            // The server adds collars to objects that are already spawned, and clients only get
            // theirs from AttachCollars. Those still missing are added now, and the next 40 steps
            // give their numbers time to arrive.
            using (client.Enter())
                AttachCollars(client.Get<NetworkClient>());
        }

        world.Step(40);
        // Guards against a run that ends with hardly any objects and so compares next to nothing.
        Assert.True(wolves.Count > 10);
        foreach (var client in world.Clients)
            Compare(world, client.Get<NetworkClient>());

        // A host shares its objects with the server, so it must own exactly those whose connection
        // is the local one.
        if (host)
            Assert.All(world.Server.Objects, identity => Assert.Equal(identity.Connection is { IsLocal: true }, identity.IsOwned));

        Assert.Empty(world.Log);
    }

    private static void ChangeServer(World world, List<Wolf> wolves, Random random)
    {
        var connections = world.Server.Connections.Values.ToArray();
        var connection = connections.Length > 0 ? connections[random.Next(connections.Length)] : null;
        // Drops wolves that were destroyed and those that are no longer spawned, which have the id
        // 0.
        wolves.RemoveAll(static each => !each.Exists() || each.NetId == 0);
        // Below twelve wolves one is added each time, and beyond that with a chance of 1 in 12.
        // The list is therefore never empty when a wolf is picked below.
        if (wolves.Count < 12 || random.Next(12) == 0)
        {
            var made = Template().Instantiate();
            // Friends are chosen before the spawn, so that the first set of observers already
            // follows them.
            Befriend(made, connections, random);
            world.Server.Spawn(made, random.Next(2) == 0 ? connection : null);
            wolves.Add(made.GetComponent<Wolf>()!);
        }

        var wolf = wolves[random.Next(wolves.Count)];
        wolf.Health = random.Next(100);
        wolf.Rage++;
        wolf.Bites.Add(new Bite(wolf.Rage, 0));
        // Keeps at most four bites. The fifth was added at index 4 and the draw gives 0 to 3, so
        // an older one goes and the list changes in its middle too.
        if (wolf.Bites.Count > 4)
            wolf.Bites.RemoveAt(random.Next(4));

        wolf.RpcReset(1);
        // Values 6 to 8 have no case of their own and change the friends. So do 3, 4 and 5 when
        // their condition fails, for instance 4 when the wolf already has a collar.
        switch (random.Next(9))
        {
            case 0:
                world.Server.Destroy(wolf.SceneObject);
                break;
            case 1:
                wolf.SceneObject.Destroy();
                break;
            case 2:
                // A pooled object is removed and spawned again within one tick.
                world.Server.Unspawn(wolf.SceneObject);
                world.Server.Spawn(wolf.SceneObject, connection);
                break;
            case 3 when connection != null:
                world.Server.ReplacePlayer(connection, wolf.SceneObject);
                break;
            case 4 when !wolf.GetComponent<Collar>().Exists():
                wolf.AddComponent<Collar>().RpcRing();
                break;
            case 5 when wolf.GetComponent<Collar>() is { } collar:
                collar.Number++;
                break;
            // Changing the friends does not by itself update who observes the wolf, so the
            // observers are rebuilt right after.
            default:
                Befriend(wolf.SceneObject, connections, random);
                world.Server.RebuildObservers(wolf.Identity);
                break;
        }
    }

    private static void ChangeClient(Runtime runtime, Random random)
    {
        using var scope = runtime.Enter();
        var client = runtime.Get<NetworkClient>();
        if (random.Next(10) == 0)
            AttachCollars(client);

        // At 1 in 150, a client reconnects about four times in 600 ticks. Its objects are
        // destroyed before it connects again, so that none from the old connection mix with the
        // new ones. Templates are registered once, at the start, and not again here.
        if (random.Next(150) == 0)
        {
            client.Disconnect();
            client.DestroyObjects();
            client.Connect("server", 7788);
        }
    }

    private static void Compare(World world, NetworkClient client)
    {
        Assert.True(client.IsReady);
        var player = client.LocalPlayer.Exists() ? client.LocalPlayer.NetId : 0;
        // A client does not say which server connection is its own, so one is sought that sees the
        // same objects, has the same player and owns the same ids. If there is none, First throws
        // and the test fails here. Both sides are sorted, because SequenceEqual depends on order.
        var connection = world.Server.Connections.Values.First(each => Sees(world, each).SequenceEqual(client.Objects.Keys.Order())
            && (each.Player.Exists() ? each.Player.NetId : 0) == player
            && Sees(world, each, ownedOnly: true).SequenceEqual(client.Objects.Values.Where(static seen => seen.IsOwned).Select(static seen => seen.NetId).Order()));
        Assert.Equal(Describe(world.Server.Objects.Where(identity => identity.Observers.Contains(connection))), Describe(client.Objects.Values));
    }

    private static IEnumerable<uint> Sees(World world, NetworkConnection connection, bool ownedOnly = false) => world.Server.Objects
        .Where(identity => identity.Observers.Contains(connection) && (!ownedOnly || identity.Connection == connection))
        .Select(static identity => identity.NetId)
        .Order();

    private static string Describe(IEnumerable<NetworkIdentity> objects)
    {
        var all = objects.ToArray();
        // Sorted by id so that both sides list the collars alike. A missing collar counts as 0,
        // the same as one whose number is 0.
        var collars = all.OrderBy(static identity => identity.NetId).Select(static identity => identity.GetComponent<Collar>()?.Number ?? 0);
        return $"{Match.Describe(all)}\n{string.Join(' ', collars)}";
    }

    private static void AttachCollars(NetworkClient client)
    {
        foreach (var identity in client.Objects.Values)
        {
            if (!identity.GetComponent<Collar>().Exists())
                identity.AddComponent<Collar>();
        }
    }

    private static void Befriend(SceneObject wolf, NetworkConnection[] connections, Random random)
    {
        var friends = wolf.GetComponent<Fox>()!.Friends;
        friends.Clear();
        // Each connection becomes a friend with a chance of one half, so the set may be empty and
        // the wolf may have no friends at all.
        friends.UnionWith(connections.Where(_ => random.Next(2) == 0));
    }

    private static void Register(Runtime runtime)
    {
        using (runtime.Enter())
            runtime.Get<NetworkClient>().RegisterTemplate(Template());
    }

    /// <summary>
    /// Server and clients build the template with the same components in the same order. A collar
    /// is left out on purpose, since it is added later, while the object is live.
    /// </summary>
    private static SceneObject Template()
    {
        var template = SceneObject.CreateTemplate("Pack");
        template.AddComponent<NetworkIdentity>();
        template.AddComponent<Wolf>();
        template.AddComponent<Fox>();
        return template;
    }
}
