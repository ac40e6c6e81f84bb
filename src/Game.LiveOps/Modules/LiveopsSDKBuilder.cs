/*
 * Turns the game's options into a connected set of modules. The constructor prepares the logger
 * and the analytics that the later steps share. WithBlast and WithWheel can follow in either
 * order, but must come before Build, which creates the objects. The caller still has to call
 * Initialize on the result.
 */
namespace Game.LiveOps.Modules;

/// <summary>Creates the live-ops modules that the game has chosen.</summary>
public sealed class LiveopsSDKBuilder
{
    private readonly LiveopsOptions _options;
    private readonly LiveopsLogger _logger;
    private readonly AnalyticsWrapper _analytics;
    /// <summary>
    /// Null means that the game has not chosen the module, and Build leaves it out.
    /// </summary>
    private BlastOptions? _blast;
    private WheelOptions? _wheel;

    public LiveopsSDKBuilder(LiveopsOptions options)
    {
        (_options, _logger) = (options, new LiveopsLogger(options.Logger));
        _analytics = AnalyticsWrapper.WithList(options.Analytics, options.RemoteConfig.AnalyticsAllowList);
        // A disabled configuration does not stop the constructor, so the With methods can still be
        // chained; the caller learns of it from the null that Build returns.
        if (!options.RemoteConfig.Enable)
            _logger.LogError("The liveops SDK disabled by config");

        _analytics.SendEvent(options.RemoteConfig.Enable ? "liveops_sdk:builder_created_with_success" : "liveops_sdk:sdk_disabled_by_config");
    }

    public LiveopsSDKBuilder WithBlast(BlastOptions options)
    {
        // Only stores the options, as the module itself is created in Build. A second call
        // replaces the earlier options.
        _blast = options;
        _analytics.SendEvent("liveops_sdk:blast_module_created_with_success");
        return this;
    }

    public LiveopsSDKBuilder WithWheel(WheelOptions options)
    {
        _wheel = options;
        _analytics.SendEvent("liveops_sdk:wheel_module_created_with_success");
        return this;
    }

    /// <returns>Null if remote settings disable the modules.</returns>
    public LiveOpsSDK? Build()
    {
        var config = _options.RemoteConfig;
        if (!config.Enable)
        {
            _logger.LogError("The liveops options are not valid");
            _analytics.SendEvent("liveops_sdk:try_build_without_valid_options");
            return null;
        }

        // The queue comes first because the triggering module needs it, and the wheel module needs
        // both.
        var queue = new QueueModule(_options.MayExecuteAction, _logger, _analytics);
        _analytics.SendEvent("liveops_sdk:queue_manager_initialized_with_success");
        var triggering = new TriggeringModule(_analytics, _logger, new TriggeringApi(config.TriggeringConfig, _logger, _options.PlayerId), _options.Client, queue);
        _analytics.SendEvent("liveops_sdk:triggering_system_initialized_with_success");
        // These two are part of each SDK that is built. LiveOpsSDK initializes and disposes the
        // modules in the order of this list.
        List<ILiveopsModule> modules = [queue, triggering];
        if (_wheel is { } wheel)
            modules.Add(new WheelModule(_logger, _analytics, wheel.Api ?? new WheelApi(wheel.ApiUrl, wheel.ApiToken, config.GameId, _options.PlayerId), wheel.WheelController, queue, triggering));

        if (_blast != null)
            modules.Add(new BlastModule(_analytics));

        _analytics.SendEvent("liveops_sdk:sdk_created_with_success");
        return new LiveOpsSDK(_logger, _analytics, [.. modules]);
    }
}
