/*
 * Plays a short match, keeps the bytes one client sent, damages them with a Mutator and delivers
 * them to the same server one by one. Attack does this for the quick theory and for the long
 * explicit run; it calls Record first, because that both fills the world with objects and supplies
 * the messages. After each delivery it checks exceptions, memory and time, and at the end that the
 * objects and connections are as they were. A separate test checks that a flood of messages costs
 * the sender its connection.
 */
using System.Diagnostics;
using System.Numerics;
using System.Runtime.ExceptionServices;
using System.Text;

namespace Engine.Network.Tests.Objects;

/// <summary>A hostile client sends damaged messages to a server during a match.</summary>
public class DamagedMessageTests
{
    /// <summary>
    /// Index into the world's clients, the last of the four. Record keeps only this client's
    /// messages, so the damaged ones come from the connection that sent the sound ones.
    /// </summary>
    private const int Attacker = 3;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Cost_their_sender_that_message_only(int seed) => Attack(seed, 3_000, longestTick: 1);

    [Fact(Explicit = true)]
    public void A_million_cost_their_senders_those_messages_only()
    {
        // 100 seeds with 10,000 messages each make the million.
        for (var seed = 1000; seed < 1100; seed++)
            Attack(seed, 10_000, longestTick: World.Tick);
    }

    [Theory]
    [InlineData(true, 5_000)]
    [InlineData(false, 500)]
    public void Whoever_floods_the_server_is_sent_away(bool isSound, int messages)
    {
        using var world = new World(clients: 2);
        var attacker = world.Clients[0].Get<NetworkClient>().Connection!;
        byte[] message = isSound ? [(byte)MessageKind.ComponentRequest, 9, 0] : [99];
        // All copies are sent before the server steps, so it meets them as one burst.
        for (var i = 0; i < messages; i++)
            attacker.Transmit(0, message);

        world.Step(3);
        Assert.Single(world.Server.Connections);
        Assert.Single(world.Log, static line => line.Contains("floods"));
    }

    private static void Attack(int seed, int messages, double longestTick)
    {
        using var world = new World(clients: 4);
        using var scope = world.ServerRuntime.Enter();
        var understood = 0;
        // Registered before Record, so it also counts the sound orders of the match; that is why
        // the count is reset below.
        world.Server.RegisterHandler<Order>((_, order) =>
        {
            Assert.True(order.Names.Length <= 8 && float.IsFinite(order.Place.X));
            understood++;
        });
        var mutator = new Mutator(Record(world), seed);
        understood = 0;
        var expected = Match.Describe(world.Server.Objects);
        var attacker = world.Clients[Attacker].Get<NetworkClient>().Connection!;
        var unexpected = new List<Exception>();
        // A first-chance event is raised even for exceptions that are caught later, so the server
        // cannot hide one by catching it. The event covers the whole process, hence the comparison
        // of thread ids.
        void Notice(object? sender, FirstChanceExceptionEventArgs thrown)
        {
            if (thrown.Exception is not (WireException or DecoderFallbackException) && Environment.CurrentManagedThreadId == world.ThreadId)
                unexpected.Add(thrown.Exception);
        }

        (long Bytes, double Seconds) Deliver(int channel, byte[] message)
        {
            attacker.Transmit(channel, message);
            var (before, started) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            world.StepServer();
            return (GC.GetAllocatedBytesForCurrentThread() - before, Stopwatch.GetElapsedTime(started).TotalSeconds);
        }

        AppDomain.CurrentDomain.FirstChanceException += Notice;
        try
        {
            for (var i = 0; i < messages; i++)
            {
                var message = mutator.Next();
                var cost = Deliver(i & 1, message);
                // The first call of a method in a process loads code and metadata, and a busy machine may pause the test: neither is the message's fault.
                for (var again = 0; again < 3 && (cost.Bytes > TransportLimits.ReliableMessage || cost.Seconds > longestTick); again++)
                    cost = Deliver(i & 1, message);

                Assert.True(unexpected.Count == 0, $"Message {i} of seed {seed} throws {unexpected.FirstOrDefault()}");
                Assert.True(cost.Bytes <= TransportLimits.ReliableMessage, $"Message {i} of seed {seed} allocates {cost.Bytes} bytes.");
                Assert.True(cost.Seconds <= longestTick, $"Message {i} of seed {seed} holds the server up.");
            }
        }
        finally
        {
            AppDomain.CurrentDomain.FirstChanceException -= Notice;
        }

        Assert.Equal(expected, Match.Describe(world.Server.Objects));
        Assert.Equal(4, world.Server.Connections.Count);
        // For 3,000 messages this means 30 to 1,500. The lower bound proves that enough damaged
        // messages still reach the handler for the test to mean something.
        Assert.InRange(understood, messages / 100, messages / 2);
        Assert.InRange(world.Log.Count, 1, 64);
    }

    /// <summary>Records all messages that clients send in a lively match.</summary>
    private static List<byte[]> Record(World world)
    {
        List<byte[]> recorded = [];
        world.ServerRuntime.Find<ITransport>()!.OnServerDataReceived += (id, _, data) =>
        {
            if (id == world.ConnectionOf(Attacker).Id)
                recorded.Add([.. data]);
        };
        var match = new Match(world.Server, position => world.Create<Wolf>(position));
        var order = new Order("go", [1, 300, -70000], [1, 2, 3], Vector2.One, RemoteCallKind.Target) { Names = ["a", "b"], Bites = new Bite[3] };
        for (var tick = 0; tick < 60; tick++)
        {
            match.Play(tick);
            foreach (var client in world.Clients)
            {
                using (client.Enter())
                {
                    Match.PlayClient(client.Get<NetworkClient>(), tick);
                    if (tick % 3 != 0)
                        continue;

                    client.Get<NetworkClient>().Send(order);
                    client.Get<NetworkClient>().Send(new ReadyMessage());
                }
            }

            world.Step();
        }

        // The sound match must log nothing, so that lines counted after the attack stem from
        // damaged messages.
        Assert.Empty(world.Log);
        // The handler above stays subscribed and its list keeps growing during the attack; this
        // copy keeps the mutator's choice to sound messages.
        return [.. recorded];
    }
}
