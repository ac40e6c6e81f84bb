namespace Backend.Rooms;

/// <summary>A machine that starts match servers when it is told to.</summary>
internal sealed class ScheduledMachine(string name)
{
    /// <summary>Each speaks twice a second.</summary>
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan LongestRest = TimeSpan.FromSeconds(20);

    private DateTimeOffset _lastHeard;
    private DateTimeOffset _restsUntil;
    private string _program = "";
    private int _failures;

    public string Name => name;

    public int Capacity { get; private set; }

    public bool IsLeaving { get; private set; }

    /// <summary>The log says that it is gone.</summary>
    public bool IsMissed { get; set; }

    /// <returns>False when another program speaks for the machine.</returns>
    public bool TryHear(MachineReport report, DateTimeOffset now)
    {
        if (report.Program != _program && IsThere(now))
            return false;

        (Capacity, IsLeaving, _program, _lastHeard) = (report.Capacity, report.IsLeaving, report.Program, now);
        return true;
    }

    public bool IsThere(DateTimeOffset now) => now - _lastHeard < LongestSilence;

    public bool TakesRooms(DateTimeOffset now) => IsThere(now) && !IsLeaving && now >= _restsUntil;

    /// <summary>A server that fails at its start would fail again at once: the next ones start elsewhere, or ever later.</summary>
    public void Fail(DateTimeOffset now)
    {
        var rest = TimeSpan.FromSeconds(1 << Math.Min(_failures++, 10));
        _restsUntil = now + (rest < LongestRest ? rest : LongestRest);
    }

    public void Succeed() => _failures = 0;
}
