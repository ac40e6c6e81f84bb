namespace Game.Account.RemoteActions;

/// <summary>Provides the time, random numbers and counters to criteria, and receives reports about mistakes in them.</summary>
public interface ICriteriaContext
{
    /// <summary>The time in Unix seconds.</summary>
    long Now { get; }

    /// <summary>Returns a random number from 0 up to, but excluding, 1.</summary>
    double GetRandom();

    /// <summary>The operating system, such as "linux"; null if criteria have no name for it.</summary>
    string? Platform => null;

    string Bundle => "";

    /// <summary>Counts how often an action has run, or an event has happened, in a recent period.</summary>
    /// <param name="key">The id of the action, or the name of the event.</param>
    /// <param name="window">The number of days before today, or of sessions including the present one.</param>
    long Count(string key, bool isAction, long window, bool isInDays) => 0;

    /// <summary>Sends an analytics event.</summary>
    void Report(string eventId, params ReadOnlySpan<(string Key, string Value)> parameters)
    {
    }

    /// <summary>Reports a mistake to the author of the criteria.</summary>
    void Warn(string message)
    {
    }
}
