using Game.Account.Clans;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Clans;

/// <summary>Leads from the home screen to the player's clan. Without a clan, it leads to the search or tells what is needed to join one.</summary>
[Door(DoorPlace.Clan)]
public sealed partial class ClanDoor : Door
{
    private static readonly BadgeType[] Counted = [BadgeType.SocialNewInteraction, BadgeType.SocialAvailableInteraction, BadgeType.SocialTeamInviteAvailable, BadgeType.SocialClanPackageAvailable, BadgeType.ClanJoinRequests];

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial BadgeSystem Badges { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    public override bool IsOpen => Caches.FeatureToggleCache.FeatureStatus.Clans;

    public override bool IsLocked => !Clan.HasClan && !ClanRules.CanApply(Caches.Account);

    /// <summary>Counts news in the clan. For a player who may join a clan for the first time, the clans themselves are the news.</summary>
    public override int News => Clan.HasClan ? Counted.Sum(Badges.GetBadgeNumber) : !IsLocked && !PlayerPreferences.HaveSeenSocialButtonHighlight ? 1 : 0;

    private MetagameClanCache Clan => Caches.ClanCache;

    public override void Enter()
    {
        if (Clan.HasClan)
        {
            Screens.Open<ClanScreenViewController>().Forget();
            return;
        }

        if (Clan.KickedFromClan)
            Wireframe.ShowMessage("clan_kicked", ToastMessageType.ForbiddenAction);

        Clan.KickedFromClan = false;
        if (!IsLocked)
            PlayerPreferences.HaveSeenSocialButtonHighlight = true;

        Screens.Open<ClanSearchScreenViewController>().Forget();
    }
}
