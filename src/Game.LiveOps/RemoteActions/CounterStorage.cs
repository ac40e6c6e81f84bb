using System.Text;
using Game.Platform.Logs;

namespace Game.LiveOps.RemoteActions;

/// <summary>Counts occurrences by day and by session, for as long as criteria can ask for them.</summary>
/// <remarks>The day and session are fixed at the start of the program.</remarks>
/// <param name="path">The file in which the counters are stored.</param>
public sealed class CounterStorage(string path, long today, long session, ILogger logger)
{
    private const int MaxDayCounters = 30;
    private const int MaxSessionCounters = 10;

    private const byte ListStart = 0x25;
    private const byte DayItem = 0x3E;
    private const byte DayEnd = 0x4D;
    private const byte SessionItem = 0x92;
    private const byte SessionEnd = 0xC9;
    private const byte FileEnd = 0x8B;

    /// <summary>The counters by action id or event name.</summary>
    public OrderedDictionary<string, CounterHolder> Holders { get; } = [];

    public void Count(string key)
    {
        if (!Holders.TryGetValue(key, out var holder))
            Holders.Add(key, holder = new CounterHolder());

        Count(holder.Days, today, MaxDayCounters);
        Count(holder.Sessions, session, MaxSessionCounters);
    }

    /// <summary>The number of occurrences today and on this many days before.</summary>
    public long SumOverDays(string key, long days) => Sum(Holders.GetValueOrDefault(key)?.Days, counter => today - counter.TimeFrameValue <= days);

    /// <summary>The number of occurrences in this many sessions, including the present one.</summary>
    public long SumOverSessions(string key, long sessions) => Sum(Holders.GetValueOrDefault(key)?.Sessions, counter => session - counter.TimeFrameValue < sessions);

    public void Load()
    {
        Holders.Clear();
        try
        {
            if (!File.Exists(path))
                return;

            using var file = new BinaryReader(File.OpenRead(path));
            foreach (var (key, holder) in Read(file))
                Holders[key] = holder;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException or ArgumentException)
        {
            Holders.Clear();
            logger.LogError($"Error to load counter file: {exception.Message}");
        }
    }

    public void Save() => AtomicFile.TryWrite("What live-ops counts", path, Write);

    /// <summary>Adds one to the counter of the present day or session. The latest counter is the first in the list.</summary>
    private static void Count(List<Counter> counters, long now, int most)
    {
        if (counters is [var latest, ..] && latest.TimeFrameValue == now)
        {
            counters[0] = latest with { CountValue = latest.CountValue + 1 };
            return;
        }

        counters.Insert(0, new Counter(now, 1));
        if (counters.Count > most)
            counters.RemoveAt(most);
    }

    private static long Sum(List<Counter>? counters, Func<Counter, bool> isInside) => counters?.TakeWhile(isInside).Sum(static counter => counter.CountValue) ?? 0;

    private static List<(string Key, CounterHolder Holder)> Read(BinaryReader file)
    {
        var holders = new List<(string, CounterHolder)>();
        if (file.BaseStream.Length == 0)
            return holders;

        while (file.ReadByte() == ListStart)
        {
            var (key, holder) = (file.ReadString(), new CounterHolder());
            Read(file, DayItem, holder.Days);
            Read(file, SessionItem, holder.Sessions);
            holders.Add((key, holder));
        }

        return holders;
    }

    /// <summary>Reads counters until a byte that does not begin another one.</summary>
    private static void Read(BinaryReader file, byte item, List<Counter> counters)
    {
        while (file.ReadByte() == item)
            counters.Add(new Counter(file.ReadInt64(), file.ReadInt64()));
    }

    private void Write(Stream stream)
    {
        using var file = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        foreach (var (key, holder) in Holders)
        {
            file.Write(ListStart);
            file.Write(key);
            Write(file, DayItem, holder.Days, DayEnd);
            Write(file, SessionItem, holder.Sessions, SessionEnd);
        }

        if (Holders.Count > 0)
            file.Write(FileEnd);
    }

    private static void Write(BinaryWriter file, byte item, List<Counter> counters, byte end)
    {
        foreach (var counter in counters)
        {
            file.Write(item);
            file.Write(counter.TimeFrameValue);
            file.Write(counter.CountValue);
        }

        file.Write(end);
    }

    /// <param name="TimeFrameValue">The number of the day since 1970, or of the session.</param>
    public readonly record struct Counter(long TimeFrameValue, long CountValue);

    /// <summary>The counters of one action or event.</summary>
    public sealed class CounterHolder
    {
        public List<Counter> Sessions { get; } = [];
        public List<Counter> Days { get; } = [];
    }
}
