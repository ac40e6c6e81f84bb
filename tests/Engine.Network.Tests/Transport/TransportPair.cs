using System.Diagnostics;

namespace Engine.Network.Tests.Transport;

/// <summary>A server and a client that note their events as text.</summary>
internal sealed class TransportPair : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    public TransportPair(ITransport server, ITransport client)
    {
        Server = server;
        Client = client;
        server.OnServerConnected += id =>
        {
            ConnectionId = id;
            Heard.Add("server: connected");
        };
        server.OnServerDataReceived += (_, channelId, data) => Heard.Add($"server: {channelId} {Describe(data)}");
        server.OnServerDisconnected += _ => Heard.Add("server: disconnected");
        client.OnClientConnected += () => Heard.Add("client: connected");
        client.OnClientDataReceived += (channelId, data) => Heard.Add($"client: {channelId} {Describe(data)}");
        client.OnClientError += _ => Heard.Add("client: error");
        client.OnClientDisconnected += () => Heard.Add("client: disconnected");
    }

    public ITransport Server { get; }

    public ITransport Client { get; }

    public List<string> Heard { get; } = [];

    public int ConnectionId { get; private set; }

    public void StartConnecting(int maxConnections = 200)
    {
        var port = FreePort.Find();
        Assert.True(Server.ServerStart(maxConnections, port));
        Client.ClientConnect("127.0.0.1", port);
    }

    public void Connect()
    {
        StartConnecting();
        WaitFor("client: connected");
        WaitFor("server: connected");
    }

    public void WaitFor(string line) => WaitUntil(() => Heard.Contains(line), line);

    public void WaitUntil(Func<bool> condition, string what)
    {
        var start = Stopwatch.GetTimestamp();
        while (!condition())
        {
            Assert.True(
                Stopwatch.GetElapsedTime(start) < Patience,
                $"Waited in vain for \"{what}\"; heard: {string.Join("; ", Heard)}");
            Poll();
            Thread.Sleep(1);
        }
    }

    public void Poll()
    {
        Server.Poll();
        Client.Poll();
    }

    public void Dispose()
    {
        Client.Dispose();
        Server.Dispose();
    }

    private static string Describe(ArraySegment<byte> data)
    {
        for (var index = 0; index < data.Count; index++)
        {
            if (data[index] != (byte)(data.Count + index))
                return "damaged";
        }

        return data.Count.ToString();
    }
}
