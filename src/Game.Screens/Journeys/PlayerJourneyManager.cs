/*
 * Starts the journey once its conditions are met, and shares it through the session so that other
 * code can reach it. Begin checks the conditions, takes the settings from Configure, and has
 * TellServer report to the game server when the journey calls back. Dispose withdraws the journey
 * from the session and ends it.
 */
using Game.Account.AbTests;
using Game.Account.Connection;
using Game.Account.RemoteActions;
using Game.Account.Routes;
using Game.LiveOps.Journeys;
using Game.LiveOps.Popups;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Logs;
using Game.Platform.Preferences;
using Game.Screens.Startup;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Journeys;

/// <summary>Runs player journeys, which guide players over several days, if the server has them switched on.</summary>
[LiveOps(LiveOpsAttribute.Journeys)]
public sealed partial class PlayerJourneyManager : ICompanion, IDisposable
{
    private PlayerJourney? _journey;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial Player Player { get; }
    [Dependency] private partial IPopupTool? Popups { get; }
    [Dependency] private partial Game.LiveOps.Modules.IMetagameClient Connection { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private static partial IClientDependencies Dependencies { get; }

    public void Begin()
    {
        // A second call changes nothing while a journey exists. If a condition fails, nothing is
        // stored, so a later call can still succeed.
        if (_journey != null || !Player.HasServerAccount || !Caches.RemoteAbTestCache.IsPlayerJourneyEnabled || Popups is not { } popups)
            return;

        _journey = PlayerJourney.Begin(Configure(), Player.PublicId, popups, Connection, Runtime.Current.Options.PersistentFolder, new NullLogger(), static () => TellServer().Forget());
        Session.PlayerJourney = _journey;
        // When the journey begins during a match, its requests are switched off straight away.
        if (Session.InGameplay)
            _journey?.DisableApiRequests();
    }

    public void Dispose()
    {
        // Cleared first, so that nobody finds a disposed journey in the session.
        Session.PlayerJourney = null;
        _journey?.Dispose();
    }

    /// <summary>By default, the account server provides the journeys. The player's pass serves as login there.</summary>
    private PlayerJourneyConfig Configure()
    {
        var config = Caches.RemoteAbTestCache.Read<PlayerJourneyConfig>(PlayerJourneyConfig.Test) ?? new PlayerJourneyConfig();
        // A configured address is used together with its own token. Without one, only the address
        // and the token are replaced, and the other settings stay.
        return config.Url.Length > 0 ? config : config with { Url = Servers.WebUrl, ApiToken = PlayerPass.Create(Player.AccessToken, Player.PublicId, PlayerPass.LiveOps) };
    }

    private static async Task TellServer()
    {
        // The report is optional: a refusal is only logged, and the journey goes on.
        try
        {
            await Dependencies.ClientDependencyLoaded(new DependencyLoadedArgs { Dependency = DependencyName.PlayerJourney });
        }
        catch (RequestException refusal)
        {
            Log.Warning($"The server does not want to know of journeys: {refusal.Message}");
        }
    }
}
