using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>Collects what match servers measure, and tells how punctual their ticks were.</summary>
internal sealed class FrameWatch : IDisposable
{
    private const string Name = ".frame_time:";
    private const double TickSeconds = 1.0 / GameConstants.TicksPerSecond;

    /// <summary>A server without players looks up five times a second: one such frame after the other.</summary>
    private const double IdleFrame = 0.1;

    private readonly Lock _lock = new();
    private readonly UdpClient _client = new(new IPEndPoint(IPAddress.Loopback, 0));
    private readonly Dictionary<IPEndPoint, (double Seconds, bool WasIdle)> _lastFrames = [];
    private double _ticks;
    private int _lateByHalf;
    private int _lateByOne;
    private double _longest;

    public FrameWatch() => Task.Run(Listen);

    public int Port => ((IPEndPoint)_client.Client.LocalEndPoint!).Port;

    /// <summary>Forgets what was before.</summary>
    public void Begin()
    {
        lock (_lock)
            (_ticks, _lateByHalf, _lateByOne, _longest) = (0, 0, 0, 0);
    }

    public override string ToString()
    {
        lock (_lock)
            return $"{_ticks:0} ticks, {_lateByHalf / _ticks:0.000%} of them late by half a tick, {_lateByOne / _ticks:0.000%} by a whole one; longest frame {_longest * 1000:0} ms";
    }

    public void Dispose() => _client.Dispose();

    private async Task Listen()
    {
        while (true)
        {
            UdpReceiveResult packet;
            try
            {
                packet = await _client.ReceiveAsync().ConfigureAwait(false);
            }
            catch (Exception exception) when (exception is ObjectDisposedException or SocketException)
            {
                return;
            }

            foreach (var line in Encoding.UTF8.GetString(packet.Buffer).Split('\n'))
            {
                if (line.IndexOf(Name, StringComparison.Ordinal) is var place and >= 0)
                    Add(packet.RemoteEndPoint, double.Parse(line[(place + Name.Length)..line.IndexOf('|')], CultureInfo.InvariantCulture));
            }
        }
    }

    private void Add(IPEndPoint server, double seconds)
    {
        lock (_lock)
        {
            var (last, wasIdle) = _lastFrames.GetValueOrDefault(server);
            var isIdle = last > IdleFrame && (wasIdle || seconds > IdleFrame);
            _lastFrames[server] = (seconds, isIdle);
            if (isIdle)
                return;

            // Every other frame begins with a tick, which is late by what the one before took too long.
            var late = last - (TickSeconds / 2);
            _ticks += last / TickSeconds;
            _lateByHalf += late > TickSeconds / 2 ? 1 : 0;
            _lateByOne += late > TickSeconds ? 1 : 0;
            _longest = Math.Max(_longest, last);
        }
    }
}
