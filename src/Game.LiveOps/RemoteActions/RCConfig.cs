using System.Globalization;

namespace Game.LiveOps.RemoteActions;

/// <summary>The settings of the rules engine, which the client receives at login.</summary>
public sealed record RCConfig
{
    public bool Enabled { get; init; }

    /// <summary>The access token of the rules service.</summary>
    public string ApiToken { get; init; } = "";

    /// <summary>The minimum time between two saves of the counters, in milliseconds.</summary>
    public int CounterStoreTTLMs { get; init; } = 2000;

    /// <summary>Switches for single rules, by their ids. Rules without a switch are enabled.</summary>
    public IReadOnlyDictionary<string, Switch?>? Rules { get; init; }

    public AnalyticsSettings AnalyticsSettings { get; init; } = new();

    /// <summary>True to download the rules repeatedly, so that changes take effect during a session.</summary>
    public bool EnablePollingOfGetRules { get; init; }

    public int TimeToPollGetRulesInSeconds { get; init; } = 10;

    public bool IsRuleEnabled(int ruleId) => Rules == null || Rules.GetValueOrDefault(ruleId.ToString(CultureInfo.InvariantCulture)) is not { Enabled: false };

    public IEnumerable<string> ListEnabledRules() => Rules?.Where(static rule => rule.Value is not { Enabled: false }).Select(static rule => rule.Key) ?? [];

    public sealed record Switch(bool Enabled = false);
}

/// <summary>Additional analytics events for debugging the rules.</summary>
public sealed record AnalyticsSettings
{
    /// <summary>True to apply the other settings.</summary>
    public bool EnableDebug { get; init; }

    public bool SendCounterInfo { get; init; }

    /// <summary>True to count a session at each start of the rules engine, false to count starts of the program.</summary>
    public bool UseSessionCount { get; init; }

    public bool SendPopupActionEvents { get; init; }
    public bool SendSaveCountersEvents { get; init; }
}
