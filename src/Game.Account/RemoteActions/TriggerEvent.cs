namespace Game.Account.RemoteActions;

/// <summary>Something that has happened in the game, as analytics tells it.</summary>
public sealed record TriggerEvent(string EventName, IReadOnlyDictionary<string, string>? Parameters = null)
{
    public string? GetParameter(string key) => Parameters?.GetValueOrDefault(key);
}
