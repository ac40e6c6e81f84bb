namespace Game.Platform.Clock;

/// <summary>Has the time from the server of the player's account, who may reach no other.</summary>
public sealed partial class AccountClock : ISafeDateTimeClock
{
    [Dependency] private static partial SafeClock? Account { get; }

    public bool IsReady() => Account?.FindServerTime() != null;

    public DateTime GetServerTime() => Account?.FindServerTime() ?? throw new InvalidOperationException("The player has not logged in.");

    /// <summary>The server tells its time with each login.</summary>
    public void Sync()
    {
    }
}
