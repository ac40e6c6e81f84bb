namespace Game.Platform.Clock;

/// <summary>A server's answer, and the moment at which it came.</summary>
internal sealed record ServerTime(DateTime Time, double ArrivedAt)
{
    /// <summary>What the server's clock shows by now.</summary>
    public DateTime At(IRealClock clock) => Time.AddSeconds(clock.Seconds - ArrivedAt);
}
