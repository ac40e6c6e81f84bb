namespace Backend.Rooms;

/// <summary>A machine on which the scheduler starts match servers.</summary>
internal sealed class ScheduledMachine(string name)
{
    /// <summary>Machines report twice a second.</summary>
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan LongestRest = TimeSpan.FromSeconds(20);

    private DateTimeOffset _lastHeard;
    private DateTimeOffset _restsUntil;
    private string _program = "";
    private int _failures;

    public string Name => name;

    public int Capacity { get; private set; }

    public bool IsLeaving { get; private set; }

    /// <summary>True if the machine's silence has been logged.</summary>
    public bool IsMissed { get; set; }

    /// <returns>False if another program reports for this machine.</returns>
    public bool TryHear(MachineReport report, DateTimeOffset now)
    {
        if (report.Program != _program && IsThere(now))
            return false;

        (Capacity, IsLeaving, _program, _lastHeard) = (report.Capacity, report.IsLeaving, report.Program, now);
        return true;
    }

    public bool IsThere(DateTimeOffset now) => now - _lastHeard < LongestSilence;

    public bool TakesRooms(DateTimeOffset now) => IsThere(now) && !IsLeaving && now >= _restsUntil;

    /// <summary>Pauses new rooms on this machine after a match server failed to start. The pause doubles with each failure.</summary>
    public void Fail(DateTimeOffset now)
    {
        var rest = TimeSpan.FromSeconds(1 << Math.Min(_failures++, 10));
        _restsUntil = now + (rest < LongestRest ? rest : LongestRest);
    }

    public void Succeed() => _failures = 0;
}
