using System.Net;
using System.Net.Sockets;

namespace Engine;

/// <summary>
/// Happy Eyeballs: connects to the host's address that answers first. An address that does not answer at all would otherwise delay the
/// others for minutes.
/// </summary>
public static class HostConnection
{
    /// <summary>Milliseconds after which the next address is tried in parallel.</summary>
    private const int HeadStartMilliseconds = 250;

    /// <param name="host">A host name or an IP address.</param>
    /// <param name="port">The port on the host.</param>
    /// <param name="prepare">Configures each socket before it connects.</param>
    /// <param name="cancellation">Cancels the attempt.</param>
    /// <exception cref="SocketException">None of the addresses can be reached.</exception>
    public static async Task<Socket> Open(string host, int port, Action<Socket> prepare, CancellationToken cancellation) =>
        await Open(await FindAddresses(host, cancellation).ConfigureAwait(false), port, prepare, cancellation).ConfigureAwait(false);

    /// <inheritdoc cref="Open(string, int, Action{Socket}, CancellationToken)"/>
    public static async Task<Socket> Open(IEnumerable<IPAddress> addresses, int port, Action<Socket> prepare, CancellationToken cancellation)
    {
        using var race = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        var waiting = new Queue<IPAddress>(TakeTurns(addresses));
        var running = new List<Task<Socket>>();
        var failure = new SocketException((int)SocketError.HostNotFound);
        try
        {
            while (waiting.Count + running.Count > 0)
            {
                cancellation.ThrowIfCancellationRequested();
                if (waiting.TryDequeue(out var address))
                    running.Add(Connect(new IPEndPoint(address, port), prepare, race.Token));

                var headStart = Task.Delay(waiting.Count > 0 ? HeadStartMilliseconds : Timeout.Infinite, race.Token);
                if (await Task.WhenAny(running.Append(headStart)).ConfigureAwait(false) is not Task<Socket> ended)
                    continue;

                running.Remove(ended);
                try
                {
                    return await ended.ConfigureAwait(false);
                }
                catch (SocketException exception)
                {
                    failure = exception;
                }
            }

            throw failure;
        }
        finally
        {
            await race.CancelAsync().ConfigureAwait(false);
            foreach (var late in running)
                Drop(late);
        }
    }

    /// <summary>Closes the socket of an attempt that is no longer needed, in case it still succeeds.</summary>
    public static void Drop(Task<Socket> connecting) =>
        connecting.ContinueWith(static made => made.Result.Dispose(), CancellationToken.None, TaskContinuationOptions.OnlyOnRanToCompletion, TaskScheduler.Default);

    /// <exception cref="SocketException">The host does not exist.</exception>
    private static async Task<IPAddress[]> FindAddresses(string host, CancellationToken cancellation)
    {
        try
        {
            return await Dns.GetHostAddressesAsync(host, cancellation).ConfigureAwait(false);
        }
        catch (ArgumentException)
        {
            // 0.0.0.0 and :: are no addresses of hosts, and host names have at most 255 characters.
            throw new SocketException((int)SocketError.HostNotFound);
        }
    }

    /// <summary>Alternates between IPv4 and IPv6 addresses, because if one of the protocols does not work, none of its addresses does.</summary>
    private static IEnumerable<IPAddress> TakeTurns(IEnumerable<IPAddress> addresses) =>
        addresses.GroupBy(static address => address.AddressFamily)
            .SelectMany(static family => family.Select(static (address, turn) => (address, turn)))
            .OrderBy(static each => each.turn)
            .Select(static each => each.address);

    private static async Task<Socket> Connect(IPEndPoint address, Action<Socket> prepare, CancellationToken cancellation)
    {
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            prepare(socket);
            await socket.ConnectAsync(address, cancellation).ConfigureAwait(false);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
