using System.Net;
using System.Net.Sockets;

namespace Engine;

/// <summary>Happy Eyeballs: connects to whichever of a host's addresses answers first, since one that swallows everything would hold up the others for minutes.</summary>
public static class HostConnection
{
    /// <summary>Milliseconds after which the next address is tried as well.</summary>
    private const int HeadStart = 250;

    /// <param name="host">A name or an address.</param>
    /// <param name="port">Where it listens.</param>
    /// <param name="prepare">Sets up each socket that is tried.</param>
    /// <param name="cancellation">Ends the attempt.</param>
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

                var headStart = Task.Delay(waiting.Count > 0 ? HeadStart : Timeout.Infinite, race.Token);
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

    /// <summary>Closes a connection that nobody wants any more, should it still come about.</summary>
    public static void Drop(Task<Socket> connecting) =>
        connecting.ContinueWith(static made => made.Result.Dispose(), CancellationToken.None, TaskContinuationOptions.OnlyOnRanToCompletion, TaskScheduler.Default);

    /// <exception cref="SocketException">There is no such host.</exception>
    private static async Task<IPAddress[]> FindAddresses(string host, CancellationToken cancellation)
    {
        try
        {
            return await Dns.GetHostAddressesAsync(host, cancellation).ConfigureAwait(false);
        }
        catch (ArgumentException)
        {
            // 0.0.0.0 and :: stand for no machine, and names have 255 letters at the most.
            throw new SocketException((int)SocketError.HostNotFound);
        }
    }

    /// <summary>One address of each family after the other: if one family does not work, none of its addresses does.</summary>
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
