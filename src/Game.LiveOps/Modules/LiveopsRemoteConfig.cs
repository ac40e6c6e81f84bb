using System.Text.Json.Serialization;

namespace Game.LiveOps.Modules;

/// <summary>The section "LiveopsUnifiedSDK" of the remote settings.</summary>
public sealed record LiveopsRemoteConfig
{
    /// <summary>The names of the events that may be sent to analytics; null for the built-in list.</summary>
    [JsonPropertyName("analyticsWhiteList")]
    public IReadOnlyList<string>? AnalyticsAllowList { get; init; }

    public bool Enable { get; init; } = true;
    public FeatureFlags? FeatureFlags { get; init; }
    public TriggeringConfig TriggeringConfig { get; init; } = new();

    /// <summary>The id of this game at the live-ops services.</summary>
    public int GameId { get; init; }
}

/// <param name="Url">The address of the triggering service.</param>
public sealed record TriggeringConfig(string ApiToken = "", string Url = "");

public sealed record FeatureFlags(IReadOnlyList<Flag>? Flags = null);

public sealed record Flag(string Name = "", bool Enable = false);
