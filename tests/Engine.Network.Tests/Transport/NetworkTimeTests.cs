/*
 * Checks that a client's NetworkTime follows the server's by pings over a simulated network. The
 * server's handler answers each ping with AnswerPing, and the client's handler passes the answer
 * to ReadPong. The loop advances the shared virtual time by 3600 frames, one minute in all.
 */
namespace Engine.Network.Tests.Transport;

public class NetworkTimeTests
{
    private const double FrameTime = 1 / 60d;

    private double _now;

    [Theory]
    [InlineData(0.01, 0, 0)]
    [InlineData(0.1, 0.03, 0.05)]
    [InlineData(0.3, 0.1, 0.2)]
    public void A_client_knows_the_servers_present_time(double delay, double jitter, double loss)
    {
        var network = new SimulatedNetwork(() => _now, seed: 5, new NetworkConditions { Delay = delay, Jitter = jitter, Loss = loss });
        var serverTime = new NetworkTime(() => _now + 1000);
        // The clocks start 1050 seconds apart, and the client's runs 0.01 % fast, which adds up to
        // 6 milliseconds in the minute.
        var clientTime = new NetworkTime(() => _now * 1.0001 - 50);
        var server = network.CreateTransport();
        var client = network.CreateTransport();
        server.OnServerDataReceived += (id, channelId, data) =>
        {
            var answer = new NetworkWriter();
            serverTime.AnswerPing(new NetworkReader(data), answer);
            server.ServerSend(id, channelId, answer.Written);
        };
        client.OnClientDataReceived += (_, data) => clientTime.ReadPong(new NetworkReader(data));
        server.ServerStart(1, 1);
        client.ClientConnect("server", 1);
        serverTime.StartAsServer();
        clientTime.StartAsClient();

        var ping = new NetworkWriter();
        var last = 0d;
        for (var frame = 0; frame < 60 * 60; frame++)
        {
            _now += FrameTime;
            server.Poll();
            client.Poll();
            ping.Clear();
            if (client.ClientConnected && clientTime.TryWritePing(ping))
                client.ClientSend(1, ping.Written);

            // Time may jump until it is synchronised; after that it must grow in every frame.
            Assert.True(clientTime.Time > last || !clientTime.IsSynchronised);
            last = clientTime.Time;
            // The first five seconds are left for settling. With a jitter of 0.1 the tolerance is
            // 0.0167 + 0.05 seconds.
            if (frame > 60 * 5)
                Assert.Equal(serverTime.Time, last, tolerance: FrameTime + jitter / 2);
        }

        Assert.Equal(_now, serverTime.Time, tolerance: 1e-6);
        // Messages wait for the next poll at both ends, hence two frames of tolerance.
        Assert.Equal(delay * 2, clientTime.RoundTripTime, tolerance: FrameTime * 2 + jitter);
    }
}
