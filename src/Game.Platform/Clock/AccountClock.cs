namespace Game.Platform.Clock;

/// <summary>The time of the account server, for players who can reach no other time server.</summary>
public sealed partial class AccountClock : ISafeDateTimeClock
{
    [Dependency] private static partial SafeClock? Account { get; }

    public bool IsReady() => Account?.FindServerTime() != null;

    public DateTime GetServerTime() => Account?.FindServerTime() ?? throw new InvalidOperationException("The player has not logged in.");

    /// <summary>Does nothing, because the account server sends its time with each login.</summary>
    public void Sync()
    {
    }
}
