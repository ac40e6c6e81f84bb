using Game.Platform.RemoteSettings;

namespace Game.LiveOps.Journeys;

/// <summary>Remote settings of the journeys.</summary>
[AbTestSettings(Test)]
public sealed record PlayerJourneyConfig
{
    /// <summary>The A/B test whose group holds them.</summary>
    public const string Test = "LiveopsPlayerJourney";

    public bool Enable { get; init; } = true;

    /// <summary>Seconds from one question for the journeys' state to the next.</summary>
    public int PollingCooldown { get; init; } = 10;

    /// <summary>Seconds after which requests that were switched off come back by themselves.</summary>
    public int AutomaticStartPollingAfter { get; init; } = 900;

    /// <summary>The token of the service.</summary>
    public string ApiToken { get; init; } = "";

    /// <summary>Seconds until a popup is shown or confirmed after another, or once more.</summary>
    public int PopupRetryTimeout { get; init; } = 15;

    /// <summary>Which game this is for the service.</summary>
    public int GameId { get; init; }

    /// <summary>The address of the service.</summary>
    public string Url { get; init; } = "";

    public FeatureFlags FeatureToogle { get; init; } = new();

    /// <summary>The names of those events of this module that analytics want.</summary>
    public IReadOnlyList<string> AnalyticsEventsEnabled { get; init; } = [];

    /// <summary>Whether a feature of the module is on; of several flags with one name, the last one tells.</summary>
    public bool IsOn(string flag) => FeatureToogle.Flags.LastOrDefault(one => one.Name == flag)?.Enable ?? flag == Flag.AutomaticRestart;

    public sealed record FeatureFlags
    {
        public IReadOnlyList<Flag> Flags { get; init; } = [];
    }

    public sealed record Flag(string Name, bool Enable)
    {
        /// <summary>Requests that were switched off come back by themselves.</summary>
        public const string AutomaticRestart = "automatic_polling_restart";

        /// <summary>Analytics hear of each state of the journeys.</summary>
        public const string ReportStates = "send_analytics";

        /// <summary>… with all that is in it.</summary>
        public const string DescribeStates = "list_sync_parameters";

        /// <summary>Analytics hear which popups still had to be confirmed at the start.</summary>
        public const string DescribeConfirmations = "send_popup_cache_confirm_info";

        /// <summary>Analytics hear which popups may be wanted.</summary>
        public const string DescribePopups = "send_update_popup_list_info";
    }
}
