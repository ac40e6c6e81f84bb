using Engine.Ui;
using Game.Account.AbTests;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Clans;

/// <summary>Tells a player what clans are good for, and leads him to them.</summary>
[Screen, HoldsOthers]
public sealed partial class JoinClanLandingPopupViewController : PopupController<JoinClanLandingPopupView>
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>The player may join clans now, has none, and nobody has told him of them at home.</summary>
    public static bool IsDue => CanJoin && !PlayerPreferences.CheckHasSeenJoinClanLandingPopupOnLeague3();

    /// <summary>He has none, and could join one.</summary>
    internal static bool CanJoin
    {
        get
        {
            var (config, switches) = (Caches.Account.Config.ClanConfig, Caches.FeatureToggleCache.FeatureStatus);
            return switches.Clans && !Caches.ClanCache.HasClan
                && (Caches.Account.IsAbTestFeatureOn("trophy_road_revamp") ? Caches.UnlockedFeaturesCache.IsFeatureEnabled(config.FeatureUnlocked) : Caches.PlayerCache.League >= config.MinLeagueToJoinClan);
        }
    }

    [Handler]
    private void ShowClans()
    {
        Close();
        Screens.Open<ClanSearchScreenViewController>().Forget();
    }
}
