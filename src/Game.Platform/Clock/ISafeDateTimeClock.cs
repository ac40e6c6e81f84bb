namespace Game.Platform.Clock;

/// <summary>An external source of the time.</summary>
public interface ISafeDateTimeClock
{
    /// <summary>Whether the last request was answered.</summary>
    bool IsReady();

    /// <summary>Starts a new request. The previous answer becomes invalid.</summary>
    void Sync();

    /// <summary>The present time of the source.</summary>
    DateTime GetServerTime();
}
