namespace Engine.Network;

/// <summary>Limits the number of log lines per minute, so that remote peers cannot fill the log.</summary>
public sealed class LogQuota(int linesAMinute)
{
    private const double SecondsOfMinute = 60;

    private double _begun = double.NegativeInfinity;
    private int _lines;

    /// <summary>Counts a line; false when the limit is exceeded.</summary>
    /// <param name="now">The time in seconds, from any origin.</param>
    public bool Allows(double now)
    {
        if (now - _begun >= SecondsOfMinute)
            (_begun, _lines) = (now, 0);

        return _lines++ < linesAMinute;
    }
}
