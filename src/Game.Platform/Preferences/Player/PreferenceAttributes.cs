namespace Game.Platform.Preferences;

/// <summary>Says under which name a fact is kept, and by its kind whose it is: <c>[OfPlayer("MaxTrophies")] public static partial int Trophies { get; set; }</c>.</summary>
/// <remarks>On a method, it makes the name of one fact out of many: <c>[OfPlayer("LeagueUnlocked_{id}")] private static partial string League(int id)</c>.</remarks>
/// <param name="fallback">What is read while nothing was kept.</param>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Method)]
public abstract class PreferenceAttribute(string key, object? fallback) : Attribute
{
    public object? Fallback { get; } = fallback;

    /// <summary>A new value reaches the disk with the next save of any other.</summary>
    public bool IsSavedLater { get; init; }

    /// <summary>True for each of the names that a method makes, too, and for the one under which a value's end is kept.</summary>
    public bool IsNameOf(string name) =>
        key.Split('{') is [var start, _, ..] ? name.StartsWith(start, StringComparison.Ordinal) : name == key || name == PlayerPreferences.TTLKey(key);
}

/// <summary>A setting or a fact of the device, whoever plays there.</summary>
public sealed class OfDeviceAttribute(string key, object? fallback = null) : PreferenceAttribute(key, fallback);

/// <summary>What the player has seen, reached or learnt with the account that he plays. It goes when he deletes that.</summary>
public sealed class OfPlayerAttribute(string key, object? fallback = null) : PreferenceAttribute(key, fallback);
