/*
 * Splits the bytes that a client receives by what they are for. Add sorts each message into the
 * sums of the present second and of the whole time, and EndSecond closes a second and keeps its
 * sums if it is the fullest so far. The caller decides when a second ends, since nothing here
 * reads a clock.
 */
using Engine.Network;

namespace Benchmarks.Match;

/// <summary>The data that one client received in each second, by kind in total and in the fullest second.</summary>
internal sealed class TrafficLog
{
    private const int Shown = 8;

    private readonly NetworkReader _reader = new();
    private readonly List<int> _seconds = [];
    private readonly Dictionary<string, (int Bytes, int Count)> _all = [];
    private Dictionary<string, (int Bytes, int Count)> _second = [];
    private Dictionary<string, (int Bytes, int Count)> _fullest = [];
    private int _bytes;

    public IReadOnlyList<int> Seconds => _seconds;

    /// <summary>Counts a message before it is handled.</summary>
    public void Add(ArraySegment<byte> data)
    {
        _bytes += data.Count;
        _reader.Reset(data);
        var kind = (MessageKind)_reader.ReadByte();
        if (kind == MessageKind.State)
        {
            // A state message holds entries for several targets, each counted by the bytes the
            // reader moved. The byte for the kind belongs to no entry: a message of 30 bytes with
            // entries of 10 and 19 adds 30 to the second but 29 to the parts.
            while (_reader.Remaining > 0)
            {
                var start = _reader.Position;
                var target = ReadTarget();
                _reader.ReadSegmentWithSize();
                Add($"state of {target}", _reader.Position - start);
            }

            return;
        }

        Add(kind == MessageKind.Call ? $"call of {ReadTarget()}" : kind.ToString(), data.Count);
    }

    /// <summary>Discards everything so far, such as the initial data when a client joins.</summary>
    public void Begin()
    {
        // The fullest second needs no reset, because the first EndSecond after this replaces it:
        // with no seconds yet, the maximum is 0.
        _seconds.Clear();
        _all.Clear();
        (_second, _bytes) = ([], 0);
    }

    /// <summary>Ends the present second.</summary>
    public void EndSecond()
    {
        // Must run before the second is added to the list. Of equal seconds the later one wins.
        // The dictionary can be kept without a copy, since the next second gets a new one.
        if (_bytes >= _seconds.DefaultIfEmpty().Max())
            _fullest = _second;

        _seconds.Add(_bytes);
        (_second, _bytes) = ([], 0);
    }

    public string Fullest() => Describe(_fullest);

    public string All() => Describe(_all);

    private static string Describe(Dictionary<string, (int Bytes, int Count)> parts) =>
        string.Join(", ", parts.OrderByDescending(static part => part.Value.Bytes).Take(Shown).Select(static part => $"{part.Value.Bytes} of {part.Value.Count} × {part.Key}"));

    private string ReadTarget()
    {
        // Both numbers must be read in this order even if the target is not found, as the reader
        // has to end up behind them.
        var (netId, slot) = (_reader.ReadPackedUInt32(), _reader.ReadPackedUInt32());
        return Runtime.Current.Get<NetworkSession>().Find(netId)?.InSlot(slot)?.GetType().Name ?? "unknown";
    }

    private void Add(string part, int bytes)
    {
        foreach (var sum in (Dictionary<string, (int Bytes, int Count)>[])[_second, _all])
        {
            var (before, count) = sum.GetValueOrDefault(part);
            sum[part] = (before + bytes, count + 1);
        }
    }
}
