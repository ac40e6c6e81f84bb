using System.Globalization;
using System.Reflection;
using System.Text.Json;
using Game.Platform.Clock;
using Game.Platform.Logs;
using Game.Platform.Reporting;
using Game.Platform.Texts;

namespace Game.Platform.Preferences;

/// <summary>Small values about the player and the device that are stored between runs, each with its own accessor.</summary>
/// <remarks>
/// Writes reach the disk at once, unless stated otherwise. <see cref="OfPlayerAttribute"/> marks values that each account has for itself,
/// <see cref="OfDeviceAttribute"/> those that all accounts share.
/// </remarks>
public static partial class PlayerPreferences
{
    [Dependency] private static partial PlayerPreferencesVolatile PlayerPreferencesVolatile { get; }

    [Dependency] private static partial PreferenceStore Store { get; }

    [Dependency] private static partial IPreferenceOwner? Owner { get; }

    private static string Prefix => Owner?.Prefix ?? "";

    /// <summary>The day of the year in the player's time zone.</summary>
    private static int Today => Runtime.Current.Time.LocalNow.DayOfYear;

    public static int GetInt(string key, int defaultValue) => Store.GetInt(key, defaultValue);

    public static string GetString(string key, string defaultValue) => Store.GetString(key, defaultValue);

    public static void SetInt(string key, int value)
    {
        Store.SetInt(key, value);
        Store.Save();
    }

    public static void SetString(string key, string value)
    {
        Store.SetString(key, value);
        Store.Save();
    }

    public static long GetLong(string key, long defaultValue) =>
        long.TryParse(GetString(key, ""), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    public static void SetLong(string key, long value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    /// <summary>Reads a stored record. An unreadable text gives a new one.</summary>
    public static T GetObject<T>(string key, string defaultValue = "{}") where T : class, new()
    {
        try
        {
            return GetString(key, defaultValue) is { Length: > 0 } text ? JsonText.Read<T>(text) ?? new T() : new T();
        }
        catch (JsonException exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            LogUtils.LogError($"Error to get list from PlayerPrefs for key ${key}.\n${exception.Message}");
            return new T();
        }
    }

    public static void SetObject<T>(string key, T value) => SetString(key, JsonText.Write(value));

    public static string TTLKey(string key) => $"{key}-ttl";

    /// <summary>The device's time in Unix seconds.</summary>
    public static int CurrentTime() => (int)Runtime.Current.Time.UtcNow.ToEpoch();

    /// <summary>Stores a value with an expiry time.</summary>
    public static void SetIntWithTTL(string key, int ttl, int value)
    {
        Store.SetInt(key, value);
        Store.SetInt(TTLKey(key), CurrentTime() + ttl);
        Store.Save();
    }

    /// <summary>The value if it has not expired, otherwise the default.</summary>
    /// <param name="ttl">The original lifetime in seconds. A longer remaining time means that the device's clock was ahead, and counts as
    /// expired.</param>
    public static int GetIntWithTTL(string key, int defaultValue, int ttl = int.MaxValue)
    {
        if (Store.GetInt(TTLKey(key)) - (long)CurrentTime() is >= 0 and var left && left <= ttl)
            return Store.GetInt(key);

        Store.Delete(key);
        Store.Delete(TTLKey(key));
        return defaultValue;
    }

    /// <summary>Deletes all values of the present account. Settings of the device and values of other accounts stay.</summary>
    public static void ForgetPlayer()
    {
        var isOfPlayer = FindPlayersNames();
        Store.DeleteAll(name => isOfPlayer(name));
        Store.Save();
    }

    /// <summary>Starts with empty values, and keeps those of the present account until <see cref="TakeBack"/>.</summary>
    public static void PutAside(string playerId)
    {
        var (aside, isOfPlayer, prefix) = (AsideFor(playerId), FindPlayersNames(), Prefix);
        Store.Rename(name => isOfPlayer(name) ? aside + name[prefix.Length..] : null);
        Store.Save();
    }

    /// <summary>Restores the values of an account, if they were put aside.</summary>
    public static void TakeBack(string playerId)
    {
        var (aside, prefix) = (AsideFor(playerId), Prefix);
        Store.Rename(name => name.StartsWith(aside, StringComparison.Ordinal) ? prefix + name[aside.Length..] : null);
        Store.Save();
    }

    private static string AsideFor(string playerId) => $"aside/{playerId}:";

    /// <summary>Returns a predicate for the names of values that belong to the present account.</summary>
    private static Predicate<string> FindPlayersNames()
    {
        var prefix = Prefix;
        if (prefix.Length > 0)
            return name => name.StartsWith(prefix, StringComparison.Ordinal);

        var facts = typeof(PlayerPreferences).GetMembers(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
            .Select(static member => member.GetCustomAttribute<OfPlayerAttribute>()).OfType<OfPlayerAttribute>().ToArray();
        return name => Array.Exists(facts, fact => fact.IsNameOf(name));
    }

    private static bool GetFlag(string key, bool defaultValue = false) => Store.GetInt(key, defaultValue ? 1 : 0) != 0;

    private static void SetFlag(string key, bool value) => SetInt(key, value ? 1 : 0);

    private static string OfDevice(string key) => key;

    private static string OfPlayer(string key) => Prefix + key;
}

/// <summary>The account whose values are read and written.</summary>
public interface IPreferenceOwner
{
    /// <summary>The prefix of the account's own values. Empty for the first account on the device, because earlier versions used no prefix.</summary>
    string Prefix { get; }
}
