/*
 * Turns the groups of the player's A/B tests into settings. UpdateCache hands the data to the base
 * class, then refreshes the two sets behind the reporting switches and copies the network settings
 * to the preferences. Other settings are parsed from the group's text at each call, through Read,
 * where empty or malformed text gives null and so counts as switched off or as an empty list.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Game.Account.AbTests;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Protos;

namespace Game.Metagame.AbTests;

/// <summary>The player's groups in A/B tests. <see cref="AbTestExtensions"/> derives features from them.</summary>
public sealed partial class MetagameRemoteAbTestCache : MetagameCache<MetagameRemoteAbTestCache, DataAbTests>, IAbTestGroups, ICrashReportSwitches
{
    /// <summary>
    /// Begins both the test keys and the preference keys, so changing it alters the lookup as well
    /// as the names under which matches find the values.
    /// </summary>
    private const string Networking = "connectivity_refactor_networking_";

    private HashSet<string> _blacklistedEvents = [];
    private HashSet<string> _exceptionsWithScreenshot = [];

    /// <summary>
    /// Registers the instance before it has read any groups; until then both sets are empty and
    /// neither switch matches.
    /// </summary>
    public MetagameRemoteAbTestCache(MetagameCacheCollection caches) : base(caches) => ObservabilityToolsWrapper.SetMetagameRemoteAbTestCache(this);

    [Dependency] private static partial GameAnalytics Analytics { get; }

    public override void UpdateCache(DataAbTests? data)
    {
        base.UpdateCache(data);
        // Null from Read keeps the previous set, so a missing or broken test clears nothing; an
        // explicit empty JSON array does.
        _blacklistedEvents = Read<HashSet<string>>("blacklisted_analytics_events") ?? _blacklistedEvents;
        _exceptionsWithScreenshot = Read<HashSet<string>>("handled_exceptions_screenshot") ?? _exceptionsWithScreenshot;
        KeepForMatches();
    }

    public string GetAbTestGroupByKey(string key) => Account.GetAbTestGroupByKey(key);

    public bool IsAbTestFeatureOn(string key) => AbTestExtensions.IsAbTestFeatureOn(this, key);

    /// <inheritdoc cref="Game.Account.PlayerAccount.GetAllAbTests"/>
    public IReadOnlyDictionary<string, string> GetAllAbTests() => Account.GetAllAbTests();

    public void SendAnalyticsEvents()
    {
        foreach (var (key, group) in Data.Groups)
            Analytics.Send(new TestAttribution(key, group));
    }

    public bool IsAnalyticsEventBlacklisted(string name) => _blacklistedEvents.Contains(name);

    public bool IsHandledExceptionsScreenshotEnabled(string exceptionId) => _exceptionsWithScreenshot.Contains(exceptionId);

    /// <summary>True if ads can shorten the unlocking of chests.</summary>
    public bool ShouldDisplaySpeedUpCrate() => Read<SpeedUpCrate>("ads_speed_up_crate") is { AdsFilter.AndroidPlatform: true };

    /// <summary>True if ads are shown after some matches.</summary>
    public bool ShouldDisplayInterstitialAd() => Read<InterstitialAds>("show_interstitial_ads") is { Android: true };

    /// <summary>The skins that advertise the collections.</summary>
    public IReadOnlyList<PromotedSkin> GetCollectionsMvpSkins() =>
        Read<List<JsonElement>>("collections_mvp_skins") is { } skins ? [.. skins.Select(static skin => Read<PromotedSkin>(skin.GetRawText(), "collections_mvp_skins")).OfType<PromotedSkin>()] : [];

    /// <summary>Parses the settings that a test stores as the name of its group; null if they are invalid.</summary>
    public T? Read<T>(string key) where T : class => Read<T>(GetAbTestGroupByKey(key), key);

    /// <summary>
    /// Takes the text apart from the key, which only names the setting in the log.
    /// GetCollectionsMvpSkins can thus parse skin by skin, and a malformed one drops out alone.
    /// </summary>
    private static T? Read<T>(string text, string key) where T : class
    {
        try
        {
            return text.Length > 0 ? JsonText.Read<T>(text) : null;
        }
        catch (JsonException exception)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            Log.Error($"Error to parse {key}: {exception.Message}");
            return null;
        }
    }

    /// <summary>Stores the network settings, which matches read from the preferences.</summary>
    private void KeepForMatches()
    {
        foreach (var flag in (ReadOnlySpan<string>)["avg_problem_enabled", "avg_interval_enabled", "max_disconnect_enabled", "max_disconnect_fixed_update"])
            PlayerPreferences.SetInt(Networking + flag, IsAbTestFeatureOn(Networking + flag) ? 1 : 0);

        foreach (var number in (ReadOnlySpan<string>)["avg_problem_threshold", "avg_interval_threshold", "max_disconnect_threshold"])
        {
            // Unlike the flags above, which are written as 1 or 0 each time, a threshold is stored
            // only if it parses: "250" replaces the old value, while "", "0.5" or an overflowing
            // number leaves it.
            if (int.TryParse(GetAbTestGroupByKey(Networking + number), CultureInfo.InvariantCulture, out var threshold))
                PlayerPreferences.SetInt(Networking + number, threshold);
        }
    }

    /// <summary>
    /// JSON without the filter leaves it null, which the pattern in ShouldDisplaySpeedUpCrate takes
    /// as false.
    /// </summary>
    private sealed record SpeedUpCrate(AdsFilter? AdsFilter = null);

    private sealed record AdsFilter(bool AndroidPlatform = false);

    private sealed record InterstitialAds(bool Android = false);
}

/// <summary>A skin that advertises the collections.</summary>
public sealed record PromotedSkin([property: JsonRequired] string Char, uint Skin = 0);
