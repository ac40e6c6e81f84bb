namespace Game.Account.RemoteActions;

/// <summary>Tells criteria of the program that evaluates them, and hears what is wrong with them.</summary>
public interface ICriteriaContext
{
    /// <summary>In Unix seconds.</summary>
    long Now { get; }

    /// <summary>From 0 up to 1, which it never is.</summary>
    double GetRandom();

    /// <summary>Such as "linux"; none on a system that criteria have no word for.</summary>
    string? Platform => null;

    string Bundle => "";

    /// <summary>How often an action ran, or an event happened, of late.</summary>
    /// <param name="key">The id of the action, or the name of the event.</param>
    /// <param name="window">So many days before today, or so many sessions with this one.</param>
    long Count(string key, bool isAction, long window, bool isInDays) => 0;

    /// <summary>Reports something to analytics.</summary>
    void Report(string eventId, params ReadOnlySpan<(string Key, string Value)> parameters)
    {
    }

    /// <summary>Tells whoever writes the criteria of a mistake.</summary>
    void Warn(string message)
    {
    }
}
