using System.Net;
using System.Net.Sockets;

namespace Game.Platform.Clock;

/// <summary>Asks public time servers in turn, one each time.</summary>
/// <param name="patience">How long a server may take, from the look-up of its name to its answer.</param>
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
            // A look-up that is called off goes on and holds its thread, so that whoever asks again and again soon holds them all.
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
            // Whoever plays without a network has done nothing wrong.
            Log.Info($"Exception occurred acquiring NTP server: {exception.Message}");
        }
        catch (OperationCanceledException)
        {
            // A server that keeps silent is no event: the next one is asked next time.
        }
    }
}
