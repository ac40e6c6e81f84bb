namespace Game.Platform.Clock;

/// <summary>Asks someone else for the time.</summary>
public interface ISafeDateTimeClock
{
    /// <summary>Whether the last question was answered.</summary>
    bool IsReady();

    /// <summary>Asks anew; what was known before no longer counts.</summary>
    void Sync();

    /// <summary>The time there at this moment.</summary>
    DateTime GetServerTime();
}
