using System.Globalization;

namespace Game.LiveOps.RemoteActions;

/// <summary>How the rules work, as the login tells it.</summary>
public sealed record RCConfig
{
    public bool Enabled { get; init; }

    /// <summary>Opens the service of the rules.</summary>
    public string ApiToken { get; init; } = "";

    /// <summary>The least time between two savings of the counters.</summary>
    public int CounterStoreTTLMs { get; init; } = 2000;

    /// <summary>Switches by the ids of rules; those without one are on.</summary>
    public IReadOnlyDictionary<string, Switch?>? Rules { get; init; }

    public AnalyticsSettings AnalyticsSettings { get; init; } = new();

    /// <summary>Changes of the rules reach players while they play.</summary>
    public bool EnablePollingOfGetRules { get; init; }

    public int TimeToPollGetRulesInSeconds { get; init; } = 10;

    public bool IsRuleEnabled(int ruleId) => Rules == null || Rules.GetValueOrDefault(ruleId.ToString(CultureInfo.InvariantCulture)) is not { Enabled: false };

    public IEnumerable<string> ListEnabledRules() => Rules?.Where(static rule => rule.Value is not { Enabled: false }).Select(static rule => rule.Key) ?? [];

    public sealed record Switch(bool Enabled = false);
}

/// <summary>What the rules tell of themselves, for whoever looks for a mistake in them.</summary>
public sealed record AnalyticsSettings
{
    /// <summary>Without it, the others mean nothing.</summary>
    public bool EnableDebug { get; init; }

    public bool SendCounterInfo { get; init; }

    /// <summary>Sessions are counted by the starts of the rules, not by those of the program.</summary>
    public bool UseSessionCount { get; init; }

    public bool SendPopupActionEvents { get; init; }
    public bool SendSaveCountersEvents { get; init; }
}
