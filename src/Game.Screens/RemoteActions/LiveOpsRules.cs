using Game.LiveOps.RemoteActions;
using Game.Metagame;
using Game.Metagame.AbTests;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;
using Game.Screens.Startup;

namespace Game.Screens.RemoteActions;

/// <summary>Runs the live-ops rules for the player who is logged in.</summary>
[LiveOps(LiveOpsAttribute.Rules)]
internal sealed partial class LiveOpsRules : ICompanion, IDisposable
{
    /// <summary>The A/B test whose group holds the settings.</summary>
    private const string Settings = "LiveopsRemoteAction";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    private RemoteActionsEngine? _engine;

    public void Begin()
    {
        // Players who are still in the tutorial get no rules.
        if (Caches.RemoteActionsCache.RemoteActionConfig is not { Length: > 0 } configuration)
            return;

        var fields = new CustomFieldFetcher();
        var executor = new RemoteActionExecutorDelegator(new MetagameContextualOfferRemoteExecutor(fields), new MetagameLiveOpsOfferRemoteExecutor());
        var service = Caches.RemoteAbTestCache.Read<RemoteActionConfig>(Settings)?.ApiUrl is { Length: > 0 } url ? url : Servers.WebUrl;
        Session.RemoteActions = _engine = new RemoteActionsEngine(fields, executor, Caches.PlayerCache.PublicId, configuration, service);
    }

    public void Dispose()
    {
        if (Session.RemoteActions == _engine)
            Session.RemoteActions = null;

        _engine?.Dispose();
    }

    /// <param name="ApiUrl">Address of the service with the rules; without it, the player's own server is asked.</param>
    [AbTestSettings(Settings)]
    private sealed record RemoteActionConfig(string? ApiUrl = null);
}
