using System.Text.Json.Serialization;

namespace Game.LiveOps.Modules;

/// <summary>The section "LiveopsUnifiedSDK" of the remote settings.</summary>
public sealed record LiveopsRemoteConfig
{
    /// <summary>Names of the events that may reach analytics; the built-in ones if there is no list.</summary>
    [JsonPropertyName("analyticsWhiteList")]
    public IReadOnlyList<string>? AnalyticsAllowList { get; init; }

    public bool Enable { get; init; } = true;
    public FeatureFlags? FeatureFlags { get; init; }
    public TriggeringConfig TriggeringConfig { get; init; } = new();

    /// <summary>The game's number at the live-ops services.</summary>
    public int GameId { get; init; }
}

/// <param name="Url">Where the triggering service is.</param>
public sealed record TriggeringConfig(string ApiToken = "", string Url = "");

public sealed record FeatureFlags(IReadOnlyList<Flag>? Flags = null);

public sealed record Flag(string Name = "", bool Enable = false);
