namespace Engine.Network;

/// <summary>Lets so many lines a minute into the log that nobody can fill it from outside.</summary>
public sealed class LogQuota(int linesAMinute)
{
    private const double SecondsOfMinute = 60;

    private double _begun = double.NegativeInfinity;
    private int _lines;

    /// <summary>Counts a line; false for one too many.</summary>
    /// <param name="now">Seconds, from any origin.</param>
    public bool Allows(double now)
    {
        if (now - _begun >= SecondsOfMinute)
            (_begun, _lines) = (now, 0);

        return _lines++ < linesAMinute;
    }
}
