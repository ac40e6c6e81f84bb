/*
 * Holds three pairs of a switch and a threshold, stored per device, so one set of values serves
 * each account on it. Nothing here compares or applies them: switch and number are saved under
 * separate keys, and a reader has to combine the two.
 */
namespace Game.Platform.Preferences;

/// <summary>The tolerance of a match for a bad connection. Set after the login, and read by the match.</summary>
public static partial class PlayerPreferences
{
    [OfDevice("connectivity_refactor_networking_avg_problem_enabled")] public static partial bool ConnectivityRefactorNetworkingAvgProblemEnabled { get; set; }
    [OfDevice("connectivity_refactor_networking_avg_problem_threshold")] public static partial int ConnectivityRefactorNetworkingAvgProblemThreshold { get; set; }
    [OfDevice("connectivity_refactor_networking_avg_interval_enabled")] public static partial bool ConnectivityRefactorNetworkingAvgIntervalEnabled { get; set; }
    [OfDevice("connectivity_refactor_networking_avg_interval_threshold")] public static partial int ConnectivityRefactorNetworkingAvgIntervalThreshold { get; set; }
    [OfDevice("connectivity_refactor_networking_max_disconnect_enabled")] public static partial bool ConnectivityRefactorNetworkingMaxDisconnectEnabled { get; set; }
    [OfDevice("connectivity_refactor_networking_max_disconnect_threshold")] public static partial int ConnectivityRefactorNetworkingMaxDisconnectThreshold { get; set; }
    /// <summary>
    /// A switch without a threshold of its own. Its key lacks the "On" of the property's name, and
    /// stored values are found by the key.
    /// </summary>
    [OfDevice("connectivity_refactor_networking_max_disconnect_fixed_update")] public static partial bool ConnectivityRefactorNetworkingMaxDisconnectOnFixedUpdate { get; set; }
}
