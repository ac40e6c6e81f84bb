using Game.Account.Routes;
using Protos;

namespace Game.Account.Clans;

/// <summary>Shares packages bought with real money among clan members.</summary>
[Routes("metagame.clanHandler")]
public interface IClanPackages
{
    /// <summary>The player id that is shown for an anonymous buyer.</summary>
    const string Nobody = "00000000-0000-0000-0000-000000000000";

    /// <summary>A member has bought a package for the clan.</summary>
    static readonly Push<ClanPurchase> Created = new("metagame.clanHandler.clanPurchaseCreated");

    /// <summary>A member has taken a share of the package with this id.</summary>
    static readonly Push<DefaultArgs> Claimed = new("metagame.clanHandler.clanPurchaseClaimed");

    /// <summary>Returns the clan's packages; none if the player has no clan.</summary>
    [Panics, Refreshes] Task<GetClanPurchasesAnswer> GetClanPurchases(GetClanPurchasesArgs args);

    [Panics, RefusesByCode] Task<DefaultAnswer> ClaimClanPurchase(DefaultArgs purchaseId);
}

/// <summary>Hides the player's name on packages bought for the clan.</summary>
[Routes("metagame.playerHandler")]
public interface IAnonymity
{
    [Panics, RefusesByCode] Task<DefaultAnswer> UpdateAnonymousPurchases(DefaultBoolArgs args);
}
