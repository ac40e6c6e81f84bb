/*
 * Keeps a manual time and a list of pending timers, both guarded by a lock on that list.
 * CreateTimer stores a callback with its absolute due time, and Advance moves the time, then
 * removes and rings what has come due. A timer rings at most once, on the thread that calls
 * Advance.
 */
namespace Backend.Tests;

/// <summary>A clock that advances only when the test says so.</summary>
internal sealed class TestClock : TimeProvider
{
    private readonly List<TestTimer> _timers = [];
    private DateTimeOffset _now = new(2030, 5, 1, 12, 0, 0, TimeSpan.Zero);

    /// <summary>The number of running timers.</summary>
    public int Timers
    {
        get
        {
            lock (_timers)
                return _timers.Count;
        }
    }

    public override DateTimeOffset GetUtcNow()
    {
        lock (_timers)
            return _now;
    }

    /// <summary>
    /// Must match the unit of GetTimestamp, which returns ticks, so that Advance(1.5) measures as
    /// 15,000,000 ticks, or 1.5 seconds.
    /// </summary>
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => GetUtcNow().Ticks;

    public void Advance(double seconds)
    {
        TestTimer[] due;
        lock (_timers)
        {
            _now += TimeSpan.FromSeconds(seconds);
            due = [.. _timers.Where(timer => timer.At <= _now)];
            _timers.RemoveAll(due.Contains);
        }

        // Rings outside the lock, in creation order, with the time already at its final value; a
        // timer created by a callback waits for a later Advance.
        foreach (var timer in due)
            timer.Ring();
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        lock (_timers)
        {
            var timer = new TestTimer(this, _now + dueTime, () => callback(state));
            _timers.Add(timer);
            return timer;
        }
    }

    private sealed class TestTimer(TestClock clock, DateTimeOffset at, Action ring) : ITimer
    {
        public DateTimeOffset At => at;
        public void Ring() => ring();
        public bool Change(TimeSpan dueTime, TimeSpan period) => throw new NotSupportedException();

        public void Dispose()
        {
            // Removing a timer that has already rung does nothing.
            lock (clock._timers)
                clock._timers.Remove(this);
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
