using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;
using Backend.Web;
using Game.Account.Connection;

namespace Backend.Hosting;

/// <summary>Accepts connections from players, match servers and HTTP clients, on the same port.</summary>
public sealed class AccountListener : IDisposable
{
    private const int Backlog = 1024;
    private const byte FirstByteOfChat = 0x10;

    /// <summary>Pause after a failed accept: the system may be out of sockets or memory for a moment.</summary>
    private static readonly TimeSpan PauseAfterFailure = TimeSpan.FromMilliseconds(100);

    private readonly Socket _listener = new(SocketType.Stream, ProtocolType.Tcp);
    private readonly Task<AccountServer> _server;
    private readonly SslStreamCertificateContext? _certificate;
    private readonly bool _isChat;

    /// <param name="port">The port to listen on; 0 for any free one.</param>
    /// <param name="isChat">True for the port of the clan chat.</param>
    /// <exception cref="SocketException">The port is taken or not allowed.</exception>
    public AccountListener(AccountServer server, X509Certificate2 certificate, int port = ConnectionSockets.Port, bool isChat = false)
        : this(Task.FromResult(server), SslStreamCertificateContext.Create(certificate, null), port, isChat)
    {
    }

    private AccountListener(Task<AccountServer> server, SslStreamCertificateContext? certificate, int port, bool isChat)
    {
        (_server, _certificate, _isChat) = (server, certificate, isChat);
        try
        {
            ConnectionSockets.LimitPackets(_listener);
            _listener.Bind(new IPEndPoint(certificate == null ? IPAddress.Loopback : _listener.DualMode ? IPAddress.IPv6Any : IPAddress.Any, port));
            _listener.Listen(Backlog);
        }
        catch (SocketException)
        {
            // A server tries a taken port again and again.
            _listener.Dispose();
            throw;
        }

        Port = ((IPEndPoint)_listener.LocalEndPoint!).Port;
        _ = Task.Run(Listen);
    }

    public int Port { get; }

    /// <summary>Serves HTTP to this machine only, on any free port. Requests that arrive before the server has started wait for it.</summary>
    /// <exception cref="SocketException">No port is free.</exception>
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
            catch (Exception exception) when (exception is ObjectDisposedException or SocketException { SocketErrorCode: SocketError.OperationAborted })
            {
                return;
            }
            catch (Exception)
            {
                await Task.Delay(PauseAfterFailure).ConfigureAwait(false);
            }
        }
    }

    /// <summary>Sets up the connection, with TLS where needed; null if it ends before.</summary>
    private async Task<Stream?> Open(Socket socket, Caller caller)
    {
        var cancellation = caller.Ending.Token;

        // An address over its limit may connect thousands of times a second, so refusing it must cost nothing.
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

            // Unencrypted chat connections, which carry passwords, are accepted from this machine only.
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
            // A failed connection concerns only its own caller.
        }

        await stream.DisposeAsync().ConfigureAwait(false);
        return null;
    }
}
