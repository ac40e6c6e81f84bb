using Engine.Ui;
using Game.Account.AbTests;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Clans;

/// <summary>Explains the use of clans to a player, and leads to them.</summary>
[Screen, HoldsOthers]
public sealed partial class JoinClanLandingPopupViewController : PopupController<JoinClanLandingPopupView>
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>Whether to open the popup on the home screen: the player may join a clan, has none, and has not been told of clans there.</summary>
    public static bool IsDue => CanJoin && !PlayerPreferences.CheckHasSeenJoinClanLandingPopupOnLeague3();

    /// <summary>Whether the player has no clan and may join one.</summary>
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
