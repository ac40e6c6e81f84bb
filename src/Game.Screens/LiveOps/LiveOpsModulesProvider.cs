using Game.Account.Connection;
using Game.Account.Routes;
using Game.LiveOps.Modules;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Metagame.SpinWheels;
using Game.Platform.Clock;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Screens.SpinWheels;
using Game.Screens.Startup;
using IMetagameClient = Game.Metagame.Connection.IMetagameClient;

namespace Game.Screens.LiveOps;

/// <summary>Starts the blast and wheel modules, which screens use as services: <c>[Dependency] private partial IWheelModule? Wheels { get; }</c>.</summary>
public sealed partial class LiveOpsModulesProvider : IDisposable
{
    private readonly LiveOpsSDK? _modules;
    private IDisposable? _resets;
    private Task _download = Task.CompletedTask;

    public LiveOpsModulesProvider()
    {
        var config = RemoteConfig.Get<LiveopsRemoteConfig>("LiveopsUnifiedSDK");

        // There is no login when a screen is viewed by itself.
        var (id, pass, url) = Player is { } player ? (player.PublicId, PlayerPass.Create(player.AccessToken, player.PublicId, PlayerPass.LiveOps), Environment.WebUrl) : ("", "", "");
        if (config.TriggeringConfig.Url.Length == 0)
            config = config with { TriggeringConfig = new TriggeringConfig(pass, url) };

        _modules = new LiveopsSDKBuilder(new LiveopsOptions(Analytics, config, new LiveOpsMetagameClientAdapter(), id, new QueueExecutionCallback("Yarvo", MayShowContent)))
            .WithBlast(new BlastOptions(url))
            .WithWheel(new WheelOptions(new LiveOpsWheelController(), pass, url) { Api = Wheels })
            .Build();
        _modules?.Initialize();
        if (_modules?.BlastModule is { } blast)
            Runtime.Current.Set(blast);

        if (_modules?.WheelModule is { } wheels)
            Runtime.Current.Set(wheels);
    }

    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial EnvironmentData Environment { get; }
    [Dependency] private static partial Player? Player { get; }
    [Dependency] private static partial SafeClock Clock { get; }
    [Dependency] private static partial IWheelApi? Wheels { get; }

    public static bool MayShowContent(ActionType type) => type == ActionType.Wheel;

    /// <summary>
    /// The wheel module; none while the modules are switched off. The first call starts to load the wheels, which are then reloaded for each
    /// free ticket. A screen that only opens for a loaded wheel needs just the service.
    /// </summary>
    public IWheelModule? GetSpinWheelModule()
    {
        // The callback is also called at once.
        if (_modules?.WheelModule is { } wheels)
            _resets ??= new Reaction<long>(null, () => Clock.GetTurnToAsk(IsOutdated(wheels)), _ => RefreshWheels());

        return _modules?.WheelModule;
    }

    /// <summary>Reloads the wheels if they are outdated, because a free ticket has become available or the last attempt has failed.</summary>
    public void RefreshWheels()
    {
        if (_download.IsCompleted && _modules?.WheelModule is { } wheels && (wheels.PassiveWheels == null || IsOutdated(wheels)))
            _download = wheels.GetWheels();
    }

    public void Dispose()
    {
        _resets?.Dispose();
        _modules?.Dispose();
    }

    /// <summary>Waits a second longer than necessary, in case the device's clock is ahead of the server's.</summary>
    private static bool IsOutdated(IWheelModule wheels) => wheels.PassiveWheels?.Any(static group => group.FreeTicketResetTime?.ToUnixTimeSeconds() < Clock.Now()) == true;
}

/// <summary>Starts the modules with the login, so that they receive everything that the player does.</summary>
[LiveOps(LiveOpsAttribute.Modules)]
internal sealed partial class LiveOpsModulesStart : ICompanion
{
    [Dependency] private partial LiveOpsModulesProvider Modules { get; }
    [Dependency] private partial MetagameSpinWheelClient Spins { get; }

    public void Begin()
    {
        _ = Modules;
        Spins.Recover().Forget();
    }
}

/// <summary>Forwards messages of the server to the modules. Subscriptions survive a reconnect.</summary>
internal sealed partial class LiveOpsMetagameClientAdapter : Game.LiveOps.Modules.IMetagameClient
{
    [Dependency] private static partial IMetagameClient Client { get; }

    event EventHandler? Game.LiveOps.Modules.IMetagameClient.OnConnected { add { } remove { } }
    event EventHandler? Game.LiveOps.Modules.IMetagameClient.OnDisconnected { add { } remove { } }

    public bool IsConnected() => Client.IsConnected;
    void Game.LiveOps.Modules.IMetagameClient.Subscribe<T>(Push<T> push, Action<T> callback) => Client.Subscribe(push, callback);
    void Game.LiveOps.Modules.IMetagameClient.Unsubscribe<T>(Push<T> push) => Client.Unsubscribe(push);
}
