using Game.Metagame.Clans;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>Tells a player that a clan member has taken a share in the player's package, and the reward for that.</summary>
[InMenus]
internal sealed partial class ClanPurchaseMessages : IDisposable
{
    [Dependency] private partial MetagameClanCache Clan { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    public ClanPurchaseMessages() => Clan.Packages.OwnClaimed += Tell;

    public void Dispose() => Clan.Packages.OwnClaimed -= Tell;

    private void Tell(ClanPurchase purchase) =>
        Wireframe.ShowLocalizedMessage(Localize("clan_purchase_feedback_message", Clan.Packages.GetGemsOfShare(purchase.Type)), ToastMessageType.ClanPurchaseClaimed);
}
