using Game.Account;
using Game.Account.Clans;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>The packages that clan members have bought for each other with real money.</summary>
public sealed class ClanPackages
{
    private readonly MetagameCacheCollection _caches;
    private readonly Changes _changes;
    private readonly Action _notify;
    private readonly List<ClanPurchase> _purchases = [];
    private readonly List<ClanPurchaseClaim> _claims = [];
    private bool _isLoaded;

    internal ClanPackages(MetagameCacheCollection caches, Changes changes, Action notify) => (_caches, _changes, _notify) = (caches, changes, notify);

    /// <summary>Raised when a member has taken a share of the player's own package. The player gets a reward for it too.</summary>
    public event Action<ClanPurchase>? OwnClaimed;

    /// <summary>True once the packages have been loaded. Each login forgets them.</summary>
    public bool IsLoaded => Known(_isLoaded);

    /// <summary>All packages: unclaimed ones first, then by price, remaining shares and end time.</summary>
    public IReadOnlyList<ClanPurchase> All =>
    [
        .. Known(_purchases).OrderBy(static purchase => purchase.Claimed)
            .ThenByDescending(purchase => GetCost(purchase.Type))
            .ThenBy(static purchase => purchase.Remaining)
            .ThenBy(static purchase => purchase.ExpiresAt),
    ];

    /// <summary>Shares that others have recently taken of the player's own packages.</summary>
    public IReadOnlyList<ClanPurchaseClaim> RecentClaims => Known(_claims);

    /// <summary>The gems that the player got for these shares.</summary>
    public int GemsWonRecently => RecentClaims.Sum(claim => GetGemsOfShare(claim.Type));

    private PlayerAccount Account => _caches.Account;

    private MetagameClanConfig Config => Account.Config.ClanConfig;

    /// <summary>The gems that a buyer gets for each share taken by others.</summary>
    public int GetGemsOfShare(string purchaseType) => (int)(Config.GetClanPurchaseConfig(purchaseType)?.Rewards.FirstOrDefault()?.Amount ?? 0);

    public bool IsOwn(ClanPurchase purchase) => purchase.PurchaserId == Account.Player.Data.Id;

    public bool CanClaim(ClanPurchase purchase) =>
        !IsOwn(purchase) && !purchase.Claimed && purchase.Remaining > 0 && _caches.Clock.Now() < purchase.ExpiresAt && ClanPackageRules.CanClaim(Account, purchase.Type);

    /// <summary>The buyer's name, or "anonymous"; null if the buyer has left the clan.</summary>
    public string? GetOwnerName(ClanPurchase purchase) =>
        purchase.PurchaserId == IClanPackages.Nobody || (IsOwn(purchase) && Account.Player.Data.AnonymousPurchases)
            ? Localize("anonymous")
            : _caches.ClanCache.GetMemberName(purchase.PurchaserId);

    public ClanPurchase? Find(string purchaseId) => Known(_purchases).Find(purchase => purchase.Id == purchaseId);

    public void Set(GetClanPurchasesAnswer answer)
    {
        Forget();
        _isLoaded = true;
        _purchases.AddRange(answer.ClanPurchases);
        _claims.AddRange(answer.RecentClaims);
        _notify();
    }

    /// <summary>Updates a package, if the packages have been loaded.</summary>
    public void Update(ClanPurchase purchase)
    {
        if (!_isLoaded)
            return;

        var isClaimed = Find(purchase.Id)?.Claimed ?? false;
        _purchases.RemoveAll(other => other.Id == purchase.Id);
        if (purchase.Remaining > 0)
        {
            _purchases.Add(purchase.Clone());
            _purchases[^1].Claimed |= isClaimed;
        }

        _notify();
    }

    /// <summary>Takes the player's share of a package.</summary>
    /// <exception cref="Game.Account.Routes.RequestException">The player has too few tickets.</exception>
    internal void Claim(ClanPurchase purchase)
    {
        using var _ = Account.Hold();
        ClanPackageRules.Claim(Account, purchase.Type, _caches.Clock.Now());
        purchase.Claimed = true;
        TakeShare(purchase);
    }

    /// <summary>Counts a share that another member has taken.</summary>
    internal void NoteClaim(string purchaseId)
    {
        if (Find(purchaseId) is not { } purchase)
            return;

        using var _ = Account.Hold();
        if (IsOwn(purchase))
        {
            ClanPackageRules.Share(Account, purchase.Type, _caches.Clock.Now());
            _claims.Add(new ClanPurchaseClaim { Id = purchase.Id, Type = purchase.Type });
        }

        TakeShare(purchase);
        if (IsOwn(purchase))
            OwnClaimed?.Invoke(purchase);
    }

    internal void RemoveOf(string memberId) => _purchases.RemoveAll(purchase => purchase.PurchaserId == memberId);

    internal void Forget()
    {
        _isLoaded = false;
        _purchases.Clear();
        _claims.Clear();
    }

    private int GetCost(string sku) => Config.GetClanPurchaseConfig(sku)?.Cost ?? 0;

    private T Known<T>(T value)
    {
        _changes.Read();
        return value;
    }

    private void TakeShare(ClanPurchase purchase)
    {
        purchase.Remaining--;
        if (purchase.Remaining <= 0)
            _purchases.Remove(purchase);

        _notify();
    }
}
