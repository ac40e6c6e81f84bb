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

/// <summary>Has the wheel module of this run for the screens that need it: <c>[Dependency] private partial LiveOpsModulesProvider Modules { get; }</c>. The blast module is a service of its own.</summary>
public sealed partial class LiveOpsModulesProvider : IDisposable
{
    private readonly LiveOpsSDK? _modules;
    private IDisposable? _resets;
    private Task _download = Task.CompletedTask;

    public LiveOpsModulesProvider()
    {
        var config = RemoteConfig.Get<LiveopsRemoteConfig>("LiveopsUnifiedSDK");

        // Nobody is logged in where a screen is shown by itself.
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
    }

    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial EnvironmentData Environment { get; }
    [Dependency] private static partial Player? Player { get; }
    [Dependency] private static partial SafeClock Clock { get; }
    [Dependency] private static partial IWheelApi? Wheels { get; }

    public static bool MayShowContent(ActionType type) => type == ActionType.Wheel;

    /// <summary>None where the modules are switched off. Who asks first lets the wheels be fetched, and again whenever a free ticket comes.</summary>
    public IWheelModule? GetSpinWheelModule()
    {
        // Tells at once as well.
        if (_modules?.WheelModule is { } wheels)
            _resets ??= new Reaction<long>(null, () => Clock.GetTurnToAsk(IsOutdated(wheels)), _ => RefreshWheels());

        return _modules?.WheelModule;
    }

    /// <summary>Fetches the wheels if they are not those of now, since a ticket has come or the last attempt has failed.</summary>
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

    /// <summary>A second later than needed, in case the device's clock runs faster.</summary>
    private static bool IsOutdated(IWheelModule wheels) => wheels.PassiveWheels?.Any(static group => group.FreeTicketResetTime?.ToUnixTimeSeconds() < Clock.Now()) == true;
}

/// <summary>Begins with the player's login, so that the modules miss nothing that he does.</summary>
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

/// <summary>Lets the modules hear what the server says. A subscription outlives the connection, so that nobody has to know when there is another one.</summary>
internal sealed partial class LiveOpsMetagameClientAdapter : Game.LiveOps.Modules.IMetagameClient
{
    [Dependency] private static partial IMetagameClient Client { get; }

    event EventHandler? Game.LiveOps.Modules.IMetagameClient.OnConnected { add { } remove { } }
    event EventHandler? Game.LiveOps.Modules.IMetagameClient.OnDisconnected { add { } remove { } }

    public bool IsConnected() => Client.IsConnected;
    void Game.LiveOps.Modules.IMetagameClient.Subscribe<T>(Push<T> push, Action<T> callback) => Client.Subscribe(push, callback);
    void Game.LiveOps.Modules.IMetagameClient.Unsubscribe<T>(Push<T> push) => Client.Unsubscribe(push);
}
