using Game.Account.Routes;
using Protos;

namespace Game.Account.Clans;

/// <summary>Lets members of a clan share in what one of them has bought with real money.</summary>
[Routes("metagame.clanHandler")]
public interface IClanPackages
{
    /// <summary>Stands for a buyer who does not want to be known.</summary>
    const string Nobody = "00000000-0000-0000-0000-000000000000";

    /// <summary>A member has bought something for the others.</summary>
    static readonly Push<ClanPurchase> Created = new("metagame.clanHandler.clanPurchaseCreated");

    /// <summary>Somebody has taken a share of the purchase with this id.</summary>
    static readonly Push<DefaultArgs> Claimed = new("metagame.clanHandler.clanPurchaseClaimed");

    /// <summary>Says what there is; without a clan, nothing.</summary>
    [Panics, Refreshes] Task<GetClanPurchasesAnswer> GetClanPurchases(GetClanPurchasesArgs args);

    [Panics, RefusesByCode] Task<DefaultAnswer> ClaimClanPurchase(DefaultArgs purchaseId);
}

/// <summary>Hides from clan mates who has bought them something.</summary>
[Routes("metagame.playerHandler")]
public interface IAnonymity
{
    [Panics, RefusesByCode] Task<DefaultAnswer> UpdateAnonymousPurchases(DefaultBoolArgs args);
}
