/*
 * Lets clan members share in certain purchases of one of them. Reward adds a package to the
 * buyer's clan after an order, and ClaimClanPurchase hands out its shares until they run out or
 * the time is up. Packages and shares are stored inside the clan record, so each change ends with
 * saving the whole clan, after which the members are notified. What a member sees of the buyer
 * depends on the buyer's current anonymity setting.
 */
using Backend.Hosting;
using Backend.Shop;
using Game.Account.Clans;
using Game.Account.Routes;
using Protos;

namespace Backend.Clans;

/// <summary>Shares packages bought with real money among the members of the buyer's clan.</summary>
internal sealed class ClanPackageHandler(Visit visit) : IClanPackages, IAnonymity, IPaymentPart
{
    /// <summary>For this long, the buyer can see which members have taken their share.</summary>
    private const int SecondsKept = 30 * 24 * 60 * 60;

    private readonly ClanBook _book = new(visit.Transaction);

    private string Me => visit.Player.Id;

    private ClanRecord Own => _book.FindOf(visit.Player) ?? throw new RequestException(QuenzaCodes.PreconditionFailed, "The player has no clan.");

    public async Task<GetClanPurchasesAnswer> GetClanPurchases(GetClanPurchasesArgs args)
    {
        if (_book.FindOf(visit.Player)?.Packages is not { } packages)
            return new GetClanPurchasesAnswer();

        // The first list holds only open packages. The second goes through all of the player's
        // own, closed ones included, and has one entry per share taken since LastSeen, so two new
        // shares of one package give two entries with the same id.
        return new GetClanPurchasesAnswer
        {
            ClanPurchases = { packages.Where(IsOpen).Select(package => Describe(package, Me)) },
            RecentClaims =
            {
                from package in packages
                where package.BuyerId == Me
                from share in package.Shares
                where (ulong)share.TakenAt > args.LastSeen
                select new ClanPurchaseClaim { Id = package.Id, Type = package.Sku }
            },
        };
    }

    public async Task<DefaultAnswer> ClaimClanPurchase(DefaultArgs purchaseId)
    {
        var clan = Own;
        var package = clan.Packages.FirstOrDefault(package => package.Id == purchaseId.Parameter) ?? throw new RequestException(QuenzaCodes.NotFound, "no such package");
        // The buyer cannot claim from the own package, and everyone else gets one share of it at
        // most.
        if (!IsOpen(package) || package.BuyerId == Me || package.Shares.Any(share => share.PlayerId == Me))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There is no share for the player.");

        ClanPackageRules.Claim(visit.Account, package.Sku, visit.Now);
        package.Shares.Add(new ShareRecord { PlayerId = Me, TakenAt = visit.Now });
        // The buyer profits from each claim too, but only while still a member of this clan.
        if (clan.FindMember(package.BuyerId) != null && visit.Find(package.BuyerId) is { } buyer)
            ClanPackageRules.Share(buyer.Account, package.Sku, visit.Now);

        _book.Save(clan);
        // The claiming player is left out, having the answer to the request.
        foreach (var member in clan.Members.Where(member => member.PlayerId != Me))
            visit.Transaction.Send(member.PlayerId, IClanPackages.Claimed, purchaseId);

        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> UpdateAnonymousPurchases(DefaultBoolArgs args)
    {
        visit.Account.Player.Data.AnonymousPurchases = args.Parameter;
        visit.Account.Player.Touch();
        return new DefaultAnswer();
    }

    public void Reward(StoreOrder order)
    {
        // Orders without a clan share, and buyers without a clan, end here without an error.
        if (visit.Account.Config.ClanConfig.GetClanPurchaseConfig(order.Sku) is not { Amount: > 0 } schema || _book.FindOf(visit.Player) is not { } clan)
            return;

        // Old packages are cleared only when a new one arrives, and only 30 days after they
        // expired. Until then they serve the buyer's list of recent claims.
        foreach (var old in clan.Packages.Where(package => package.ExpiresAt < visit.Now - SecondsKept).ToArray())
            clan.Packages.Remove(old);

        var package = new PackageRecord { Id = Guid.NewGuid().ToString(), BuyerId = Me, Sku = order.Sku, Amount = schema.Amount, ExpiresAt = visit.Now + schema.Expiration };
        clan.Packages.Add(package);
        _book.Save(clan);
        // Described anew for each member, since an anonymous buyer is hidden from the others but
        // not from himself or herself.
        foreach (var member in clan.Members)
            visit.Transaction.Send(member.PlayerId, IClanPackages.Created, Describe(package, member.PlayerId));

        new ClanChat(visit.Transaction).Say(clan.Id, new ChatMessage
        {
            Type = ChatMessageType.SystemMessageBoughtPack,
            Timestamp = visit.Now,
            Requestor = visit.Account.Player.Data.AnonymousPurchases ? null : ClanChat.Describe(visit.Player),
        });
    }

    /// <summary>
    /// With an amount of 3, the third share closes the package. It is also closed from the very
    /// second of ExpiresAt.
    /// </summary>
    private bool IsOpen(PackageRecord package) => visit.Now < package.ExpiresAt && package.Shares.Count < package.Amount;

    /// <summary>A package as one of the members sees it.</summary>
    private ClanPurchase Describe(PackageRecord package, string viewer)
    {
        // Comparing with false also hides a buyer whose account is not found, as null differs from
        // false. Buyers always see themselves.
        var isHidden = package.BuyerId != viewer && visit.Find(package.BuyerId)?.Account.Player.Data.AnonymousPurchases != false;
        return new ClanPurchase
        {
            Id = package.Id,
            PurchaserId = isHidden ? IClanPackages.Nobody : package.BuyerId,
            Type = package.Sku,
            Remaining = package.Amount - package.Shares.Count,
            ExpiresAt = package.ExpiresAt,
            Claimed = package.Shares.Any(share => share.PlayerId == viewer),
        };
    }
}
