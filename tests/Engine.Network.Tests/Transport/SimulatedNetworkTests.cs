/*
 * Checks the simulated network on which other tests rely: its repeatability, the guarantees of its
 * channels, and errors on unused ports. Play runs a server and twenty clients under rough
 * conditions and returns each message with the ticks of sending and hearing, which two of the
 * tests evaluate. The last test does the same kind of check for LocalTransport, with one transport
 * as both ends.
 */
using System.Buffers.Binary;

namespace Engine.Network.Tests.Transport;

public class SimulatedNetworkTests
{
    private const int ClientCount = 20;
    private const int Ticks = 2000;
    private const double TickTime = 0.05;

    private static readonly NetworkConditions Rough =
        new() { Delay = 0.1, Jitter = 0.03, Loss = 0.05, Duplication = 0.02, Reordering = 0.02 };

    /// <summary>Lets the server send the tick to every client on two channels, and returns all messages that the clients received.</summary>
    private static List<(int Client, int Channel, int SentAt, int HeardAt)> Play(int seed)
    {
        // Serves as the network's clock, the content of the messages and the time of hearing, so
        // the loop below must advance this very variable.
        var tick = 0;
        var network = new SimulatedNetwork(() => tick * TickTime, seed, Rough);
        List<(int, int, int, int)> heard = [];
        List<int> connections = [];
        var server = network.CreateTransport();
        server.OnServerConnected += connections.Add;
        Assert.True(server.ServerStart(200, 7788));

        var clients = new ITransport[ClientCount];
        for (var index = 0; index < ClientCount; index++)
        {
            // A for loop has one variable for all its rounds; without this copy each handler would
            // record 20 as its client.
            var client = index;
            clients[index] = network.CreateTransport();
            clients[index].OnClientDataReceived += (channelId, data) =>
                heard.Add((client, channelId, BinaryPrimitives.ReadInt32LittleEndian(data), tick));
            clients[index].ClientConnect("server", 7788);
        }

        var message = new byte[60];
        // The last 40 ticks, two seconds, send nothing and let messages under way arrive.
        for (; tick < Ticks + 40; tick++)
        {
            server.Poll();
            BinaryPrimitives.WriteInt32LittleEndian(message, tick);
            foreach (var connectionId in connections)
            {
                // Leaves only the loop over the connections; the clients are still polled.
                if (tick >= Ticks)
                    break;

                server.ServerSend(connectionId, 0, message);
                server.ServerSend(connectionId, 1, message);
            }

            foreach (var client in clients)
                client.Poll();
        }

        return heard;
    }

    [Fact]
    public void Repeats_itself_for_a_seed_and_only_then()
    {
        var first = Play(seed: 1);
        // Compares the whole lists, so order and time of arrival must repeat too.
        Assert.Equal(first, Play(seed: 1));
        Assert.NotEqual(first, Play(seed: 2));
    }

    [Fact]
    public void Treats_messages_as_their_channel_promises()
    {
        var heard = Play(seed: 3);
        for (var client = 0; client < ClientCount; client++)
        {
            var reliable = heard.Where(each => each.Client == client && each.Channel == 0).Select(each => each.SentAt).ToList();
            // A client misses what was sent before it connected. From its first message on, each
            // tick must come once and in order: after a first 3, the list must be 3 to 1999.
            Assert.Equal(Enumerable.Range(reliable[0], Ticks - reliable[0]), reliable);
        }

        var unreliable = heard.Where(each => each.Channel == 1).ToList();
        // The tuples include HeardAt, so a copy is a duplicate here only if it is heard in the
        // same tick.
        var distinct = unreliable.Distinct().Count();
        // The share missing from 20 * 2000 = 40000 messages, around the configured loss of 0.05.
        // Messages from before a client connected count as missing too.
        Assert.InRange(1 - (double)distinct / (ClientCount * Ticks), 0.03, 0.08);
        Assert.InRange(unreliable.Count - distinct, 1, ClientCount * Ticks / 20);
        // The list is in order of hearing, so a neighbour with an earlier SentAt was overtaken.
        Assert.Contains(
            unreliable.Zip(unreliable.Skip(1)), pair => pair.First.Client == pair.Second.Client && pair.First.SentAt > pair.Second.SentAt);
        // Messages are heard only at a poll, every 0.05 seconds, so the average lies above the
        // plain delay of 0.1.
        Assert.InRange(unreliable.Average(each => each.HeardAt - each.SentAt) * TickTime, 0.1, 0.16);
    }

    [Fact]
    public void A_port_where_nobody_listens_ends_in_an_error()
    {
        // The clock stands still, so the error must come without any time passing.
        var network = new SimulatedNetwork(static () => 0, seed: 1);
        using var pair = new TransportPair(network.CreateTransport(), network.CreateTransport());
        pair.Client.ClientConnect("server", 1);
        pair.Poll();
        Assert.Equal(["client: error"], pair.Heard);
    }

    [Fact]
    public void A_local_transport_connects_to_itself()
    {
        var transport = LocalTransport.Create();
        using var pair = new TransportPair(transport, transport);
        Assert.True(transport.ServerStart(1, 7788));
        transport.ClientConnect("localhost", 7788);
        pair.WaitFor("client: connected");
        transport.ClientSend(0, [1]);
        transport.ServerSend(pair.ConnectionId, 1, [1]);
        pair.Poll();
        // The texts end with channel and content: "server: 0 1" is byte 1 on channel 0.
        Assert.Equal(["server: connected", "client: connected", "server: 0 1", "client: 1 1"], pair.Heard);
    }
}
