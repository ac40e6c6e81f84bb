/*
 * Filters analytics events by name before they reach GameAnalytics, and stamps the accepted ones
 * with the module version. WithList is the way to create an instance and chooses the list, which
 * then stays fixed for its lifetime. SendEvent checks each name against that list and drops the
 * others without a log line.
 */
using Game.Platform.Reporting;

namespace Game.LiveOps.Modules;

/// <summary>Sends only events from an allow list, which remote settings can replace.</summary>
public sealed class AnalyticsWrapper : IAnalyticsWrapper
{
    /// <summary>
    /// Names are compared in full and with case, and no prefix is added for the caller. A new event
    /// needs an entry here, and also in a remote list where one replaces this list.
    /// </summary>
    private static readonly string[] BuiltInList =
    [
        "liveops_sdk:blast:flip_symbol_failure", "liveops_sdk:blast:flip_symbol_requested", "liveops_sdk:blast:flip_symbol_success",
        "liveops_sdk:blast:get_blasts_failure", "liveops_sdk:blast:get_blasts_requested", "liveops_sdk:blast:get_blasts_success",
        "liveops_sdk:blast:show_dismiss", "liveops_sdk:blast:show_failure", "liveops_sdk:blast:show_requested", "liveops_sdk:blast:show_success",
        "liveops_sdk:blast_module_created_with_success", "liveops_sdk:blast_options_null", "liveops_sdk:builder_created_with_success",
        "liveops_sdk:metagame_client_not_received_on_liveops_options", "liveops_sdk:module_not_found_on_initialization_list",
        "liveops_sdk:queue_manager_already_initialized", "liveops_sdk:queue_manager_initialized_with_success",
        "liveops_sdk:sdk_created_with_success", "liveops_sdk:sdk_disabled_by_config", "liveops_sdk:sdk_start_initialization",
        "liveops_sdk:time_to_initialize_liveops_module", "liveops_sdk:time_to_initialize_liveops_sdk",
        "liveops_sdk:triggering_system_already_initialized", "liveops_sdk:triggering_system_initialized_with_success",
        "liveops_sdk:try_build_without_valid_options",
        "liveops_sdk:wheel:action_error", "liveops_sdk:wheel:action_requested", "liveops_sdk:wheel:dismissed",
        "liveops_sdk:wheel:get_wheels", "liveops_sdk:wheel:get_wheels_error", "liveops_sdk:wheel:get_wheels_success",
        "liveops_sdk:wheel:purchase_ticket_error", "liveops_sdk:wheel:purchase_ticket_requested", "liveops_sdk:wheel:purchase_ticket_success",
        "liveops_sdk:wheel:show_attempted", "liveops_sdk:wheel:show_error", "liveops_sdk:wheel:show_passive_requested",
        "liveops_sdk:wheel:show_requested", "liveops_sdk:wheel:show_warning",
        "liveops_sdk:wheel:spin_error", "liveops_sdk:wheel:spin_requested", "liveops_sdk:wheel:spin_success",
        "liveops_sdk:wheel_controller_null", "liveops_sdk:wheel_module_created_with_success", "liveops_sdk:wheel_options_null",
    ];

    /// <summary>The version of these modules, as reported to the live-ops services.</summary>
    public const string Version = "1.1.0";

    private readonly GameAnalytics _analytics;
    private readonly HashSet<string> _allowed;

    /// <summary>
    /// Copies the names, so later changes to the given list have no effect. An empty list is not
    /// null: it replaces the built-in one and blocks every event.
    /// </summary>
    private AnalyticsWrapper(GameAnalytics analytics, IEnumerable<string> allowed)
    {
        _analytics = analytics;
        _allowed = [.. allowed];
    }

    /// <param name="allowList">The names of the allowed events; null for the built-in list.</param>
    public static AnalyticsWrapper WithList(GameAnalytics analytics, IReadOnlyList<string>? allowList) => new(analytics, allowList ?? BuiltInList);

    /// <summary>
    /// Events sent through the returned object pass neither the allow list nor the version stamp.
    /// </summary>
    public GameAnalytics GetInstance() => _analytics;

    public void SendEvent(string eventId, Dictionary<string, string>? parameters = null, bool oneTime = false)
    {
        if (!_allowed.Contains(eventId))
            return;

        parameters ??= [];
        // Writes into the caller's own dictionary if one was given. The indexer replaces an
        // existing value, so a dictionary can be used for several events, where Add would throw
        // the second time.
        parameters["sdk_version"] = Version;
        _analytics.SendEvent(eventId, parameters, oneTime);
    }
}
