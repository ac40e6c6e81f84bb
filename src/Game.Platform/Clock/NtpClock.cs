using System.Net;
using System.Net.Sockets;

namespace Game.Platform.Clock;

/// <summary>Requests the time from public time servers, a different server for each request.</summary>
/// <param name="patience">The timeout for a server, from the look-up of its name to its answer.</param>
public sealed class NtpClock(IReadOnlyList<string> servers, int port = 123, TimeSpan? patience = null) : ISafeDateTimeClock
{
    private readonly TimeSpan _patience = patience ?? TimeSpan.FromSeconds(5);
    private readonly IRealClock _clock = Runtime.Current.Options.RealClock;
    private volatile ServerTime? _answer;
    private Task _question = Task.CompletedTask;
    private int _lastServer;

    public bool IsReady() => _answer != null;

    public DateTime GetServerTime() => _answer?.At(_clock) ?? throw new InvalidOperationException("No time server has answered.");

    public void Sync()
    {
        _answer = null;
        if (servers.Count == 0 || !_question.IsCompleted)
            return;

        _lastServer = (_lastServer + 1) % servers.Count;
        var server = servers[_lastServer];
        _question = Task.Run(() => Ask(server));
        _question.Forget();
    }

    private async Task Ask(string server)
    {
        using var timeout = new CancellationTokenSource(_patience);
        try
        {
            // Without a cancellation token: a cancelled look-up would still occupy its thread, and repeated attempts would soon block all threads.
            var addresses = await Dns.GetHostAddressesAsync(server, AddressFamily.InterNetwork);
            if (addresses.Length == 0)
            {
                Log.Info("No NTP server found!");
                return;
            }

            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            await socket.ConnectAsync(addresses[0], port, timeout.Token);
            await socket.SendAsync(NtpPacket.CreateRequest(), timeout.Token);
            var answer = new byte[NtpPacket.Length];
            var received = await socket.ReceiveAsync(answer, timeout.Token);
            if (NtpPacket.TryReadTime(answer.AsSpan(0, received), out var time))
                _answer = new ServerTime(time, _clock.Seconds);
        }
        catch (SocketException exception)
        {
            // No error: the player may simply have no network.
            Log.Info($"Exception occurred acquiring NTP server: {exception.Message}");
        }
        catch (OperationCanceledException)
        {
            // Without an answer in time, the next request uses the next server.
        }
    }
}
