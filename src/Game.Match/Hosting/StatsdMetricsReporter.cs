using System.Globalization;
using System.Net.Sockets;
using System.Text;
using System.Text.Unicode;

namespace Game.Match.Hosting;

/// <summary>Sends metrics to a statsd server, many in one packet.</summary>
/// <remarks>Thread-safe. Lost packets are not sent again.</remarks>
public sealed class StatsdMetricsReporter : IMetricsReporter, IDisposable
{
    /// <summary>Largest packet in bytes that all networks carry without fragmentation.</summary>
    private const int LongestPacket = 1400;

    private const long MillisecondsToGather = 1000;

    private readonly Lock _lock = new();
    private readonly Socket _socket = new(SocketType.Dgram, ProtocolType.Udp);
    private readonly byte[] _packet = new byte[LongestPacket];
    private readonly string _prefix;
    private readonly string _constantTags;
    private IReadOnlyDictionary<string, string>? _lastTags;
    private byte[] _writtenTags = [];
    private long _lastSent = Environment.TickCount64;
    private int _length;

    /// <param name="metricsPrefix">The prefix of all names, which a dot follows.</param>
    /// <exception cref="SocketException">The host name has no address.</exception>
    public StatsdMetricsReporter(string statsdHost, int statsdPort, string metricsPrefix, IReadOnlyDictionary<string, string> constantTags)
    {
        (_prefix, _constantTags) = (metricsPrefix.TrimEnd('.'), Write(constantTags));
        _socket.Connect(statsdHost, statsdPort);
    }

    /// <param name="serverType">The role of this server in the cluster, which becomes a tag of all its metrics.</param>
    /// <exception cref="SettingException">The settings contain no valid address.</exception>
    public static StatsdMetricsReporter Create(ServerDefines defines, string serverType)
    {
        var address = defines.StatsdAddr;
        var colon = address.LastIndexOf(':');
        if (colon < 0 || !ushort.TryParse(address.AsSpan(colon + 1), out var port))
            throw new SettingException($"STATSD_ADDR is \"{address}\", which names no host and port.");

        var tags = new Dictionary<string, string> { ["game"] = defines.GameId, ["serverType"] = serverType, ["stack"] = defines.RoomStack };
        try
        {
            return new StatsdMetricsReporter(address[..colon], port, defines.StatsdPrefix, tags);
        }
        catch (SocketException exception)
        {
            throw new SettingException($"STATSD_ADDR is \"{address}\", which has no address: {exception.Message}", exception);
        }
    }

    public void ReportCount(string name, IReadOnlyDictionary<string, string> tags, double value) => Report(name, tags, value, "c"u8);

    public void ReportSummary(string name, IReadOnlyDictionary<string, string> tags, double value) => Report(name, tags, value, "ms"u8);

    public void Dispose()
    {
        lock (_lock)
            Send();

        _socket.Dispose();
    }

    private static string Write(IReadOnlyDictionary<string, string> tags) => string.Join(',', tags.Select(static tag => $"{tag.Key}:{tag.Value}"));

    private void Report(string name, IReadOnlyDictionary<string, string> tags, double value, ReadOnlySpan<byte> kind)
    {
        lock (_lock)
        {
            // Metrics of each frame always bring the same tags, which are therefore formatted only once.
            if (_lastTags != tags)
                (_lastTags, _writtenTags) = (tags, Encoding.UTF8.GetBytes(string.Join(',', ((string[])[_constantTags, Write(tags)]).Where(static part => part.Length > 0))));

            if (!TryAdd(name, value, kind))
            {
                Send();
                TryAdd(name, value, kind);
            }

            if (Environment.TickCount64 - _lastSent >= MillisecondsToGather)
                Send();
        }
    }

    private bool TryAdd(string name, double value, ReadOnlySpan<byte> kind)
    {
        var rest = _packet.AsSpan(_length);
        if (!Utf8.TryWrite(rest, CultureInfo.InvariantCulture, $"{(_length > 0 ? "\n" : "")}{_prefix}{(_prefix.Length > 0 ? "." : "")}{name}:{value}|", out var length))
            return false;

        rest = rest[length..];
        if (rest.Length < kind.Length + 2 + _writtenTags.Length)
            return false;

        kind.CopyTo(rest);
        rest = rest[kind.Length..];
        length += kind.Length;
        if (_writtenTags.Length > 0)
        {
            "|#"u8.CopyTo(rest);
            _writtenTags.CopyTo(rest[2..]);
            length += 2 + _writtenTags.Length;
        }

        _length += length;
        return true;
    }

    private void Send()
    {
        try
        {
            if (_length > 0)
                _socket.Send(_packet.AsSpan(0, _length));
        }
        catch (SocketException)
        {
            // A missing collector must not disturb the match.
        }

        (_length, _lastSent) = (0, Environment.TickCount64);
    }
}
