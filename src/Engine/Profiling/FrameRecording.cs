using System.Globalization;
using System.Runtime;
using System.Text.Json;

namespace Engine;

/// <summary>A recording of the latest frames, with the time that each part took.</summary>
internal sealed class FrameRecording(IRealClock clock)
{
    /// <summary>The most recorded calls, enough for some hundred frames of a match.</summary>
    private const int MostSpans = 1 << 17;

    /// <summary>The shortest recorded call in seconds. Shorter calls are left out: there are many, and they explain no slow frame.</summary>
    private const double ShortestSpan = 2e-5;

    private const int SpansBetweenFlushes = 1000;

    private readonly Span[] _spans = new Span[MostSpans];
    private long _count;
    private double _start;
    private Totals _before;

    public double Now => clock.Seconds;

    /// <inheritdoc cref="Profiler.FrameNumber"/>
    public int FrameNumber { get; private set; }

    public void Begin() => (_count, FrameNumber, _start, _before) = (0, 0, Now, Totals.Read());

    /// <summary>Removes references to all recorded objects.</summary>
    public void Clear() => Array.Clear(_spans);

    public void Add(object subject, string? detail, double start)
    {
        var end = Now;
        if (end - start >= ShortestSpan)
            Add(new Span(subject, detail, start, end));
    }

    /// <summary>Records the previous frame, however short it was. Its length is only known now, so it gets the new frame's number.</summary>
    public void BeginFrame()
    {
        var (now, totals) = (Now, Totals.Read());
        Add(new Span(new Frame(++FrameNumber, totals - _before), null, _start, now));
        (_start, _before) = (now, totals);
    }

    /// <summary>Writes the trace in order of time. Viewers derive the nesting from the start and length of each entry.</summary>
    public void Write(Stream stream)
    {
        using var json = new Utf8JsonWriter(stream);
        json.WriteStartObject();
        json.WriteString("displayTimeUnit", "ms");
        json.WriteStartArray("traceEvents");
        // Entries are added at their end, so outer ones come after those inside them.
        var latest = Enumerable.Range(0, (int)Math.Min(_count, MostSpans)).Select(i => (int)((_count - 1 - i) % MostSpans));
        foreach (var (number, place) in latest.OrderBy(i => _spans[i].Start).Index())
        {
            Write(json, _spans[place]);
            if (number % SpansBetweenFlushes == 0)
                json.Flush();
        }

        json.WriteEndArray();
        json.WriteEndObject();
    }

    private void Add(in Span span) => _spans[_count++ % MostSpans] = span;

    private static void Write(Utf8JsonWriter json, in Span span)
    {
        // Rounded down to whole microseconds, because an entry would otherwise seem to overlap the next one.
        var (start, end) = ((long)(span.Start * 1e6), (long)(span.End * 1e6));
        json.WriteStartObject();
        json.WriteString("name", span.Detail == null ? TraceNames.Of(span.Subject) : $"{TraceNames.Of(span.Subject)}{(span.Subject is string ? ' ' : '.')}{span.Detail}");
        json.WriteString("ph", "X");
        json.WriteNumber("ts", start);
        json.WriteNumber("dur", end - start);
        json.WriteNumber("pid", 1);
        json.WriteNumber("tid", 1);
        if (span.Subject is Frame frame)
        {
            json.WriteStartObject("args");
            json.WriteNumber("collecting garbage, ms", Math.Round(frame.Spent.Collecting.TotalMilliseconds, 2));
            json.WriteNumber("compiling, ms", Math.Round(frame.Spent.Compiling.TotalMilliseconds, 2));
            json.WriteNumber("garbage, KB", frame.Spent.Allocated / 1024);
            json.WriteEndObject();
        }

        json.WriteEndObject();
    }

    private readonly record struct Span(object Subject, string? Detail, double Start, double End);

    private sealed record Frame(int Number, Totals Spent)
    {
        public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"Frame {Number}");
    }

    /// <summary>Resources that the .NET runtime used: pauses for garbage collection, compilation time, and allocated bytes.</summary>
    private readonly record struct Totals(TimeSpan Collecting, TimeSpan Compiling, long Allocated)
    {
        public static Totals Read() => new(GC.GetTotalPauseDuration(), JitInfo.GetCompilationTime(currentThread: true), GC.GetAllocatedBytesForCurrentThread());

        public static Totals operator -(Totals a, Totals b) => new(a.Collecting - b.Collecting, a.Compiling - b.Compiling, a.Allocated - b.Allocated);
    }
}
