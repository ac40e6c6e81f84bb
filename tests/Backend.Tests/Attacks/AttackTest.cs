using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Backend.Hosting;
using Game.Account.Clans;
using Game.Account.Connection;
using Protos;

namespace Backend.Tests.Attacks;

/// <summary>
/// Base class of attacks on a server with low limits. All connections come from
/// this machine: the attacker has one address, honest players have others.
/// </summary>
[Trait("Starts", "servers")]
public abstract class AttackTest : ServerTest
{
    protected const string Attacker = "127.0.0.6";
    protected const string Neighbour = "127.0.0.7";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("attacks");
    private readonly ConcurrentBag<IAsyncDisposable> _connections = [];
    private readonly Dictionary<bool, AccountListener> _listeners = [];

    protected override string File => Path.Combine(_folder.FullName, "accounts.db");

    /// <summary>The size of the accounts' files in kilobytes, including changes that are not merged yet.</summary>
    protected double Size => _folder.GetFiles("accounts.db").Sum(static file => file.Length) / 1024.0;

    /// <summary>The warnings for the server's operator.</summary>
    protected List<string> Warnings { get; } = [];

    private protected virtual AccountLimits Limits => new();

    public override async ValueTask DisposeAsync()
    {
        foreach (var connection in _connections)
            await connection.DisposeAsync();

        foreach (var listener in _listeners.Values)
            listener.Dispose();

        await base.DisposeAsync();
        _folder.Delete(recursive: true);
        GC.SuppressFinalize(this);
    }

    protected async Task<ClientConnection> Connect(string from)
    {
        var connection = await ClientConnection.Open(await Dial(from, isChat: false));
        _connections.Add(connection);
        return connection;
    }

    /// <summary>Connects a new player.</summary>
    protected async Task<ClientConnection> LogIn(string from)
    {
        var connection = await Connect(from);
        await ILogin.Over(connection).Authenticate(new AuthenticatePlayerArgs());
        return connection;
    }

    /// <summary>Connects to the clans' chat; null if the server refuses.</summary>
    /// <param name="silence">The keep-alive time in seconds that the client asks for.</param>
    protected async Task<Stream?> Chat(string from, string playerId, string token, ushort silence = 60)
    {
        const byte HasNameAndPassword = 0xC0;
        var stream = await Dial(from, isChat: true);
        byte[] introduction = [.. MqttPacket.Encode("MQIsdp"), 3, HasNameAndPassword, .. MqttPacket.Encode(silence), .. MqttPacket.Encode("x"), .. MqttPacket.Encode(ChatAddress.OfPlayer(playerId)), .. MqttPacket.Encode(token)];
        await stream.WriteAsync(new MqttPacket(MqttPacketType.Connect, introduction).Write());
        var answer = await MqttPacket.Read(stream, CancellationToken.None);
        return answer != null && answer.ReadRest().SequenceEqual<byte>([0, 0]) ? stream : null;
    }

    /// <summary>Whether the server has closed the connection. It must not send anything before.</summary>
    protected static async Task<bool> HasEnded(Stream stream)
    {
        try
        {
            return await stream.ReadAsync(new byte[1]).AsTask().WaitAsync(TimeSpan.FromSeconds(60)) == 0;
        }
        catch (IOException)
        {
            return true;
        }
    }

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Limits = Limits, LimitReached = (setting, address) => Warnings.Add($"{setting} {address}") };

    private async Task<SslStream> Dial(string from, bool isChat)
    {
        if (!_listeners.TryGetValue(isChat, out var listener))
            _listeners.Add(isChat, listener = new AccountListener(Server, new ServerSecrets(_folder.FullName).LoadCertificate(), port: 0, isChat));

        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Parse(from), 0));
        await socket.ConnectAsync(IPAddress.Loopback, listener.Port);
        var stream = new SslStream(new NetworkStream(socket, ownsSocket: true), false, static (_, _, _, _) => true);
        _connections.Add(stream);
        await stream.AuthenticateAsClientAsync("anybody");
        return stream;
    }
}
