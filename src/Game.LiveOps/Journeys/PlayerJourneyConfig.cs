using Game.Platform.RemoteSettings;

namespace Game.LiveOps.Journeys;

/// <summary>Remote settings of the player journeys.</summary>
[AbTestSettings(Test)]
public sealed record PlayerJourneyConfig
{
    /// <summary>The name of the A/B test that contains these settings.</summary>
    public const string Test = "LiveopsPlayerJourney";

    public bool Enable { get; init; } = true;

    /// <summary>The seconds between two requests for the state.</summary>
    public int PollingCooldown { get; init; } = 10;

    /// <summary>The seconds after which disabled requests are enabled again automatically.</summary>
    public int AutomaticStartPollingAfter { get; init; } = 900;

    /// <summary>The access token of the service.</summary>
    public string ApiToken { get; init; } = "";

    /// <summary>The seconds between two popups, two confirmations, or two attempts.</summary>
    public int PopupRetryTimeout { get; init; } = 15;

    /// <summary>The id of this game at the service.</summary>
    public int GameId { get; init; }

    /// <summary>The address of the service.</summary>
    public string Url { get; init; } = "";

    public FeatureFlags FeatureToogle { get; init; } = new();

    /// <summary>The names of this module's events that are sent to analytics.</summary>
    public IReadOnlyList<string> AnalyticsEventsEnabled { get; init; } = [];

    /// <summary>True if a feature of this module is enabled. If a flag exists several times, the last one counts.</summary>
    public bool IsOn(string flag) => FeatureToogle.Flags.LastOrDefault(one => one.Name == flag)?.Enable ?? flag == Flag.AutomaticRestart;

    public sealed record FeatureFlags
    {
        public IReadOnlyList<Flag> Flags { get; init; } = [];
    }

    public sealed record Flag(string Name, bool Enable)
    {
        /// <summary>Enables disabled requests again after some time.</summary>
        public const string AutomaticRestart = "automatic_polling_restart";

        /// <summary>Reports each received state to analytics.</summary>
        public const string ReportStates = "send_analytics";

        /// <summary>Adds the events and actions of the state to this report.</summary>
        public const string DescribeStates = "list_sync_parameters";

        /// <summary>Reports the unconfirmed popups of the previous run to analytics.</summary>
        public const string DescribeConfirmations = "send_popup_cache_confirm_info";

        /// <summary>Reports the list of downloaded popups to analytics.</summary>
        public const string DescribePopups = "send_update_popup_list_info";
    }
}
