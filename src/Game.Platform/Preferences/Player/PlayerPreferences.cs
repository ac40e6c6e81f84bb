using System.Globalization;
using System.Reflection;
using System.Text.Json;
using Game.Platform.Clock;
using Game.Platform.Logs;
using Game.Platform.Reporting;
using Game.Platform.Texts;

namespace Game.Platform.Preferences;

/// <summary>The small facts about player and device that outlive the program, each with an accessor of its own.</summary>
/// <remarks>
/// Every write reaches the disk at once, except those that say otherwise. <see cref="OfPlayerAttribute"/> marks what each
/// account has for itself, <see cref="OfDeviceAttribute"/> what holds for all.
/// </remarks>
public static partial class PlayerPreferences
{
    [Dependency] private static partial PlayerPreferencesVolatile PlayerPreferencesVolatile { get; }

    [Dependency] private static partial PreferenceStore Store { get; }

    [Dependency] private static partial IPreferenceOwner? Owner { get; }

    private static string Prefix => Owner?.Prefix ?? "";

    /// <summary>The day of the year where the player is.</summary>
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

    /// <summary>Reads a stored record; a fresh one when the text is broken.</summary>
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

    /// <summary>Keeps a value for so many seconds.</summary>
    public static void SetIntWithTTL(string key, int ttl, int value)
    {
        Store.SetInt(key, value);
        Store.SetInt(TTLKey(key), CurrentTime() + ttl);
        Store.Save();
    }

    /// <summary>The value if its time has not run out, else the default.</summary>
    /// <param name="ttl">For how many seconds it was kept. More are left only where the device's clock was ahead then.</param>
    public static int GetIntWithTTL(string key, int defaultValue, int ttl = int.MaxValue)
    {
        if (Store.GetInt(TTLKey(key)) - (long)CurrentTime() is >= 0 and var left && left <= ttl)
            return Store.GetInt(key);

        Store.Delete(key);
        Store.Delete(TTLKey(key));
        return defaultValue;
    }

    /// <summary>Forgets all that belongs to the account that is played here. The device keeps its settings, and what it knows of other accounts.</summary>
    public static void ForgetPlayer()
    {
        var isOfPlayer = FindPlayersNames();
        Store.DeleteAll(name => isOfPlayer(name));
        Store.Save();
    }

    /// <summary>Begins with nothing, but keeps what belongs to the account that was played here until <see cref="TakeBack"/>.</summary>
    public static void PutAside(string playerId)
    {
        var (aside, isOfPlayer, prefix) = (AsideFor(playerId), FindPlayersNames(), Prefix);
        Store.Rename(name => isOfPlayer(name) ? aside + name[prefix.Length..] : null);
        Store.Save();
    }

    /// <summary>Goes on with all that is known of an account, if it was put aside.</summary>
    public static void TakeBack(string playerId)
    {
        var (aside, prefix) = (AsideFor(playerId), Prefix);
        Store.Rename(name => name.StartsWith(aside, StringComparison.Ordinal) ? prefix + name[aside.Length..] : null);
        Store.Save();
    }

    private static string AsideFor(string playerId) => $"aside/{playerId}:";

    /// <summary>Tells by its name what belongs to the account that is played here.</summary>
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

/// <summary>Whose account is played here.</summary>
public interface IPreferenceOwner
{
    /// <summary>Begins the names of all that is kept for him alone. Empty for whoever was the first on this device, as all had plain names once.</summary>
    string Prefix { get; }
}
