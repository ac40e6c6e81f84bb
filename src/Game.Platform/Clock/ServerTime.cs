namespace Game.Platform.Clock;

/// <summary>The time from a server, and the moment of its arrival.</summary>
internal sealed record ServerTime(DateTime Time, double ArrivedAt)
{
    /// <summary>The server's present time.</summary>
    public DateTime At(IRealClock clock) => Time.AddSeconds(clock.Seconds - ArrivedAt);
}
