namespace Game.Platform.Preferences;

/// <summary>How patient a match is with a bad connection; set after the login, read by the match.</summary>
public static partial class PlayerPreferences
{
    public static bool ConnectivityRefactorNetworkingAvgProblemEnabled
    {
        get => IsOne("connectivity_refactor_networking_avg_problem_enabled");
        set => SetFlag("connectivity_refactor_networking_avg_problem_enabled", value);
    }

    public static int ConnectivityRefactorNetworkingAvgProblemThreshold
    {
        get => GetInt("connectivity_refactor_networking_avg_problem_threshold", 0);
        set => SetInt("connectivity_refactor_networking_avg_problem_threshold", value);
    }

    public static bool ConnectivityRefactorNetworkingAvgIntervalEnabled
    {
        get => IsOne("connectivity_refactor_networking_avg_interval_enabled");
        set => SetFlag("connectivity_refactor_networking_avg_interval_enabled", value);
    }

    public static int ConnectivityRefactorNetworkingAvgIntervalThreshold
    {
        get => GetInt("connectivity_refactor_networking_avg_interval_threshold", 0);
        set => SetInt("connectivity_refactor_networking_avg_interval_threshold", value);
    }

    public static bool ConnectivityRefactorNetworkingMaxDisconnectEnabled
    {
        get => IsOne("connectivity_refactor_networking_max_disconnect_enabled");
        set => SetFlag("connectivity_refactor_networking_max_disconnect_enabled", value);
    }

    public static int ConnectivityRefactorNetworkingMaxDisconnectThreshold
    {
        get => GetInt("connectivity_refactor_networking_max_disconnect_threshold", 0);
        set => SetInt("connectivity_refactor_networking_max_disconnect_threshold", value);
    }

    public static bool ConnectivityRefactorNetworkingMaxDisconnectOnFixedUpdate
    {
        get => IsOne("connectivity_refactor_networking_max_disconnect_fixed_update");
        set => SetFlag("connectivity_refactor_networking_max_disconnect_fixed_update", value);
    }
}
