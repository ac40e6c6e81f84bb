using System.Globalization;
using System.Net.Sockets;
using System.Text;
using System.Text.Unicode;

namespace Game.Match.Hosting;

/// <summary>Sends measurements to a statsd server, many in one packet.</summary>
/// <remarks>Any thread may report. What gets lost on the way is lost.</remarks>
public sealed class StatsdMetricsReporter : IMetricsReporter, IDisposable
{
    /// <summary>More would not pass every network in one piece.</summary>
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

    /// <param name="metricsPrefix">What all names begin with; a dot follows it.</param>
    /// <exception cref="SocketException">The host has no address.</exception>
    public StatsdMetricsReporter(string statsdHost, int statsdPort, string metricsPrefix, IReadOnlyDictionary<string, string> constantTags)
    {
        (_prefix, _constantTags) = (metricsPrefix.TrimEnd('.'), Write(constantTags));
        _socket.Connect(statsdHost, statsdPort);
    }

    /// <param name="serverType">What the server does for the others, a tag of all that it measures.</param>
    /// <exception cref="SettingException">The settings name nobody who could be reached.</exception>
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
            // What is measured in each frame always brings the same tags.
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
            // The match does not depend on whoever collects measurements.
        }

        (_length, _lastSent) = (0, Environment.TickCount64);
    }
}
