namespace Game.Account.RemoteActions;

/// <summary>An event in the game, with the name and parameters that analytics uses.</summary>
public sealed record TriggerEvent(string EventName, IReadOnlyDictionary<string, string>? Parameters = null)
{
    public string? GetParameter(string key) => Parameters?.GetValueOrDefault(key);
}
