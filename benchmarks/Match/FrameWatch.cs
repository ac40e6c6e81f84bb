using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>Collects the frame times of match servers, and computes how punctual their ticks were.</summary>
internal sealed class FrameWatch : IDisposable
{
    private const string Name = ".frame_time:";
    private const double TickSeconds = 1.0 / GameConstants.TicksPerSecond;

    /// <summary>
    /// A server without players runs five frames per second; two consecutive frames longer than this, in seconds, show that it is idle.
    /// </summary>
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

    /// <summary>Discards everything measured so far.</summary>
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

            // There are two frames per tick, so a tick is late by the time that the frame before it exceeded half a tick.
            var late = last - (TickSeconds / 2);
            _ticks += last / TickSeconds;
            _lateByHalf += late > TickSeconds / 2 ? 1 : 0;
            _lateByOne += late > TickSeconds ? 1 : 0;
            _longest = Math.Max(_longest, last);
        }
    }
}
