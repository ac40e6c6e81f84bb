using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;
using Backend.Web;
using Game.Account.Connection;

namespace Backend.Hosting;

/// <summary>Lets players and match servers in from the network, and whoever asks by HTTP, on the same port.</summary>
public sealed class AccountListener : IDisposable
{
    private const int Backlog = 1024;
    private const byte FirstByteOfChat = 0x10;

    /// <summary>The system may run out of sockets for a moment.</summary>
    private static readonly TimeSpan PauseAfterFailure = TimeSpan.FromMilliseconds(100);

    private readonly Socket _listener = new(SocketType.Stream, ProtocolType.Tcp);
    private readonly Task<AccountServer> _server;
    private readonly SslStreamCertificateContext? _certificate;
    private readonly bool _isChat;

    /// <param name="port">Where to listen; 0 for any port.</param>
    /// <param name="isChat">Players come to talk to their clans.</param>
    /// <exception cref="SocketException">The port cannot be had.</exception>
    public AccountListener(AccountServer server, X509Certificate2 certificate, int port = ConnectionSockets.Port, bool isChat = false)
        : this(Task.FromResult(server), SslStreamCertificateContext.Create(certificate, null), port, isChat)
    {
    }

    private AccountListener(Task<AccountServer> server, SslStreamCertificateContext? certificate, int port, bool isChat)
    {
        (_server, _certificate, _isChat) = (server, certificate, isChat);
        ConnectionSockets.LimitPackets(_listener);
        _listener.Bind(new IPEndPoint(certificate == null ? IPAddress.Loopback : _listener.DualMode ? IPAddress.IPv6Any : IPAddress.Any, port));
        _listener.Listen(Backlog);
        Port = ((IPEndPoint)_listener.LocalEndPoint!).Port;
        _ = Task.Run(Listen);
    }

    public int Port { get; }

    /// <summary>Answers by HTTP on any free port, and only this machine. Who comes before the server is there waits for it.</summary>
    /// <exception cref="SocketException">No port can be had.</exception>
    public static AccountListener OpenLocal(Task<AccountServer> server) => new(server, certificate: null, port: 0, isChat: false);

    public void Dispose() => _listener.Dispose();

    private async Task Listen()
    {
        var server = await _server.ConfigureAwait(false);
        while (true)
        {
            try
            {
                var socket = await _listener.AcceptAsync().ConfigureAwait(false);
                server.Accept(caller => Open(socket, caller), _isChat, (socket.RemoteEndPoint as IPEndPoint)?.Address);
            }
            catch (ObjectDisposedException)
            {
                return;
            }
            catch (SocketException exception)
            {
                if (exception.SocketErrorCode == SocketError.OperationAborted)
                    return;

                await Task.Delay(PauseAfterFailure).ConfigureAwait(false);
            }
        }
    }

    /// <summary>Brings the way to somebody; none when he does not get as far as this.</summary>
    private async Task<Stream?> Open(Socket socket, Caller caller)
    {
        var cancellation = caller.Ending.Token;

        // Whoever comes too often comes a thousand times a second, so that turning him away must cost nothing.
        if (cancellation.IsCancellationRequested)
        {
            socket.Dispose();
            return null;
        }

        Stream stream = new NetworkStream(socket, ownsSocket: true);
        try
        {
            ConnectionSockets.Prepare(socket);
            var first = new byte[1];
            var count = await socket.ReceiveAsync(first, SocketFlags.Peek, cancellation).ConfigureAwait(false);
            if (count > 0)
                await caller.Enter().ConfigureAwait(false);

            // Passwords in the clear stay on this machine.
            if (count > 0 && (HttpConnection.IsFirstByte(first[0]) || (_isChat && first[0] == FirstByteOfChat && IPAddress.IsLoopback(((IPEndPoint)socket.RemoteEndPoint!).Address))))
                return stream;

            if (count > 0 && _certificate != null)
            {
                var secure = new SslStream(stream);
                stream = secure;
                await secure.AuthenticateAsServerAsync(new SslServerAuthenticationOptions { ServerCertificateContext = _certificate }, cancellation).ConfigureAwait(false);
                return secure;
            }
        }
        catch (Exception exception) when (exception is IOException or SocketException or AuthenticationException or OperationCanceledException)
        {
            // That is no concern of anybody else.
        }

        await stream.DisposeAsync().ConfigureAwait(false);
        return null;
    }
}
