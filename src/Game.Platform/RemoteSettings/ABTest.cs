using System.Collections.Specialized;
using System.Globalization;
using System.Text.Json;
using Game.Platform.Reporting;
using Game.Platform.Texts;

namespace Game.Platform.RemoteSettings;

/// <summary>Stores the A/B tests in which the player takes part, and reports them to the configuration service and analytics.</summary>
public static partial class ABTest
{
    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial PreferenceStore Preferences { get; }
    [Dependency] private static partial QueryParameters Shared { get; }

    private const string ConfigSection = "VrelABTests";
    private const string KnownTestsKey = "ABTest.KnowTests";
    private const string ExcludedKey = "Vrel.ABTests.DisableTestsForUser";

    /// <summary>Follows the remote configuration from now on. Call it once, when the first scene has been loaded.</summary>
    public static void Initialize()
    {
        RemoteConfig.Changed -= ConfigUpdated;
        RemoteConfig.Changed += ConfigUpdated;
        UpdateRemoteConfig(LoadKnownTests(), forceUpdate: false);
    }

    private static void ConfigUpdated()
    {
        if (RemoteConfig.Get<Config>(ConfigSection).Tests is not { } tests)
            return;

        var known = LoadKnownTests();
        var hasBurnt = false;
        foreach (var test in tests)
        {
            if (known.Find(candidate => candidate.Name == test.Name) is { } old)
                (old.Version, old.Group, old.State) = (test.Version, test.Group, test.State);
            else
                hasBurnt |= Add(test with { }, known);
        }

        Preferences.SetString(KnownTestsKey, JsonText.Write(known));
        Preferences.Save();
        foreach (var test in known.Where(static test => test.IsTrackable))
            Report(test);

        UpdateRemoteConfig(known, hasBurnt);
    }

    /// <summary>Adds a new test. If the player is excluded from tests, the participation ends at once.</summary>
    private static bool Add(Test test, List<Test> known)
    {
        known.Add(test);
        var isExcluded = Preferences.Has(ExcludedKey);
        if (isExcluded)
            test.Burn();

        return isExcluded;
    }

    private static void UpdateRemoteConfig(List<Test> tests, bool forceUpdate)
    {
        var parameters = Shared.Collection;
        parameters.Clear();
        foreach (var test in tests.Where(static test => !test.IsFinished))
            parameters.Add($"abt[{test.Name}]", test.Version.ToString(CultureInfo.InvariantCulture));

        RemoteConfig.AddCustomParameters(parameters);
        if (forceUpdate)
            RemoteConfig.ForceUpdate();
    }

    /// <summary>Reports the player's group to analytics, once per installation.</summary>
    private static void Report(Test test)
    {
        var marker = string.Create(CultureInfo.InvariantCulture, $"ABTestLogEventABTestAttribution{test.Name}{test.Version}{test.FormatedGroup}");
        if (Preferences.Has(marker))
            return;

        Preferences.SetInt(marker, 1);
        Analytics.Send(new Attribution(test.Name, test.Version, test.FormatedGroup));
    }

    private static List<Test> LoadKnownTests()
    {
        var text = Preferences.GetString(KnownTestsKey);
        if (text.Length == 0)
            return [];

        try
        {
            return JsonText.Read<List<Test>>(text) ?? [];
        }
        catch (JsonException)
        {
            Preferences.Delete(KnownTestsKey);
            return [];
        }
    }

    [AnalyticsEvent("ABTestAttribution", IsTechnical = true)]
    private sealed record Attribution(string Name, int Version, string Group);

    /// <summary>The parameters that every download sends. The collection is registered once, and refilled later.</summary>
    private sealed class QueryParameters
    {
        public NameValueCollection Collection { get; } = [];
    }
}
