using Game.Platform.Reporting;

namespace Game.Match.Tests.Analytics;

/// <summary>Records the analytics events of one kind with the named parameters.</summary>
internal sealed class Heard : IAnalyticsLogger
{
    private readonly string _event;
    private readonly string[] _keys;

    /// <summary>Subscribes to the analytics of the current runtime.</summary>
    public Heard(string eventId, params string[] keys)
    {
        (_event, _keys) = (eventId, keys);
        Runtime.Current.Get<GameAnalytics>().AddLogger(this);
    }

    public List<string> Events { get; } = [];

    public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId == _event)
            Events.Add(string.Join(' ', _keys.Select(key => parameters[key])));
    }
}
