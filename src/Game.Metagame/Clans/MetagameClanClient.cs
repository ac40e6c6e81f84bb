using Game.Account;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>Does what the player wants with his clan, and keeps what is known of it up to date.</summary>
/// <remarks>
/// What changes nothing here, such as to approve an applicant, is asked of <see cref="IClans"/> itself; the clan's chat tells everybody.
/// Helps and shares show at once. Where a member was faster, they are taken back.
/// </remarks>
[Listens]
public sealed partial class MetagameClanClient : IDisposable
{
    private readonly Reaction<string> _membership;
    private long _lastSeenPurchases;

    public MetagameClanClient()
    {
        Pushes.Subscribe(IClans.ApplicationApproved, clan => Enter(clan).Forget());
        Pushes.Subscribe(IClanPackages.Claimed, purchaseId => NoteClaim(purchaseId.Parameter).Forget());
        Pushes.Subscribe(IClanPackages.Created, purchase => Cache.Packages.Update(purchase));
        Pushes.Subscribe(IClans.RemovedFromClan, _ => Cache.ClearClan(kickedFromClan: true));
        Pushes.Subscribe(IChestHelps.ManyUpdated, many => Cache.Helps.Update(many.Requests));
        Pushes.Subscribe(IChestHelps.Updated, request => Cache.Helps.Update([request]));
        Pushes.Subscribe(IChestHelps.Deleted, request => Cache.Helps.Remove(request.RequestId));
        Pushes.Subscribe(IClans.MemberStatusUpdated, news => Cache.UpdateMemberStatus(news));
        _membership = new Reaction<string>(null, () => Cache.ClanId, PlayerPreferences.ForgetClanApplication);
    }

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AccountRefresh Refresh { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial IClans Clans { get; }
    [Dependency] private static partial IClanPackages Packages { get; }
    [Dependency] private static partial IAnonymity Anonymity { get; }
    [Dependency] private static partial IChestHelps Helps { get; }

    private MetagameClanCache Cache => Caches.ClanCache;

    private PlayerAccount Account => Caches.Account;

    /// <summary>Reads all about a clan; if it is the player's, the cache takes it in.</summary>
    /// <exception cref="RequestException">There is no such clan.</exception>
    public async Task<GetClanAnswer> GetClan(string clanId)
    {
        var clan = await Clans.GetClan(new DefaultArgs { Parameter = clanId });
        if (clanId == Cache.ClanId)
            Cache.SetClan(clanId, clan);

        return clan;
    }

    /// <summary>Reads what nobody has told of the player's clan so far.</summary>
    public async Task GetNews()
    {
        if (!Cache.HasClan)
            return;

        await GetClan(Cache.ClanId);
        await GetWishesAndGifts();
    }

    /// <summary>Founds a clan, and pays for it.</summary>
    /// <exception cref="RequestException">The player cannot, or not one like this.</exception>
    public Task CreateClan(ClanCreationArgs clan) => InFlight.Once(new NewClan(), async () =>
    {
        var answer = await Clans.CreateClan(clan);
        Rewards.Book(() => ClanRules.Found(Account, new DataClan { Id = answer.ClanId, Name = clan.Name.Trim(), Badge = clan.Badge ?? new ClanBadge() }));
        await GetClan(answer.ClanId);
        GetWishesAndGifts().Forget();
    });

    /// <summary>Changes everything of the player's clan but its name.</summary>
    /// <exception cref="RequestException">He does not own it.</exception>
    public async Task UpdateClan(ClanCreationArgs clan)
    {
        await Clans.UpdateClan(clan);
        await GetClan(Cache.ClanId);
    }

    /// <returns>True when the player is in the clan at once.</returns>
    /// <exception cref="RequestException">The clan does not want him now.</exception>
    public Task<bool> ApplyForClan(string clanId, string message = "") => InFlight.Once(new Application(clanId), async () =>
        (await Clans.ApplyForClan(new ClanApplicationArgs { ClanId = clanId, Message = message })).Approved);

    public Task LeaveClan() => RemoveMember(Account.Player.Data.Id);

    /// <exception cref="RequestException">The player's rank is too low.</exception>
    public async Task RemoveMember(string memberId)
    {
        var isSelf = memberId == Account.Player.Data.Id;
        if (isSelf)
            Cache.ClearClan(kickedFromClan: false);

        var answer = await Clans.RemoveMember(new DefaultArgs { Parameter = memberId });
        if (isSelf)
            return;

        Cache.RemoveMember(memberId);
        Cache.CheckIfOwnerChanged(answer.Owner);
    }

    /// <summary>Looks for clans that would have the player.</summary>
    public async Task<IReadOnlyList<ClanSearchResult>> GetSuggestedClansList(IEnumerable<string> languages) =>
        Cache.RecommendedClans = (await Clans.RecommendClans(new RecommendClansArgs { Languages = { languages } })).Clans;

    /// <summary>Brings the best clans, and the place of the player's own; without one, he is compared with them by himself.</summary>
    /// <param name="page">Counted from 1.</param>
    public async Task<(IReadOnlyList<ClanSearchResult> Best, ClanRanking Own)> GetClanRankings(int numberOfClans, int page = 1)
    {
        var answer = await Clans.GetClanRankings(new GetClanRankingsArgs { Page = page, PageSize = numberOfClans });
        return (answer.TopClans, answer.PlayerClan ?? new ClanRanking { Score = (int)Account.Player.Data.Trophies });
    }

    /// <summary>Hides from clan mates who has bought them something, or not any more.</summary>
    public async Task SetShowPurchaseName(bool makeMeAnonymous)
    {
        Account.Player.Data.AnonymousPurchases = makeMeAnonymous;
        Account.Player.Touch();
        await Anonymity.UpdateAnonymousPurchases(new DefaultBoolArgs { Parameter = makeMeAnonymous });
    }

    /// <param name="lastSeen">When the player last looked, in Unix seconds; he hears of the shares that others have had since then.</param>
    public async Task GetClanPurchases(long lastSeen)
    {
        _lastSeenPurchases = lastSeen;
        Cache.Packages.Set(await Packages.GetClanPurchases(new GetClanPurchasesArgs { LastSeen = (ulong)lastSeen }));
    }

    /// <summary>Takes the player's share in what somebody has bought.</summary>
    /// <exception cref="RequestException">There is none for him.</exception>
    public Task CollectClanPurchase(string purchaseId) => InFlight.Once(new Share(purchaseId), async () =>
    {
        if (Cache.Packages.Find(purchaseId) is not { } purchase || !Cache.Packages.CanClaim(purchase))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There is no share for the player.");

        Cache.Packages.Claim(purchase);
        await OrLookAgain(Packages.ClaimClanPurchase(new DefaultArgs { Parameter = purchaseId }), () => GetClanPurchases(_lastSeenPurchases));
    });

    /// <summary>Asks the clan for help with the chest that unlocks.</summary>
    /// <exception cref="RequestException">Nobody can help with it.</exception>
    public Task RequestChestHelp(int slot) => InFlight.Once(new Wish(slot), async () =>
    {
        ChestHelpRules.Ask(Account, slot, Caches.Clock.Now());
        var own = Account.Player.Data.ActiveChestHelpRequest;
        try
        {
            await Helps.RequestHelp(new RequestChestHelpArgs { Slot = slot, ChestId = own.ChestType });
        }
        catch (RequestException)
        {
            if (Account.Player.Data.ActiveChestHelpRequest == own)
                Caches.PlayerCache.ActiveRequest = null;

            throw;
        }
    });

    public async Task GetChestHelps() => Cache.Helps.Set((await Helps.GetRequests()).Requests);

    /// <summary>Helps a member with his chest, which brings the player gold.</summary>
    /// <exception cref="RequestException">He cannot help with it.</exception>
    public Task GiveChestHelp(string requestId) => InFlight.Once(new Help(requestId), async () =>
    {
        if (Cache.Helps.Find(requestId) is not { } request || !Cache.Helps.IsEligible(request))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot help with this chest.");

        Book([request]);
        await OrLookAgain(Helps.SendHelp(new DefaultArgs { Parameter = requestId }), GetHelpsAndHelpers);
    });

    /// <summary>Helps everybody whom the player can help.</summary>
    public Task HelpAllClanmates() => InFlight.Once(new HelpForAll(), async () =>
    {
        Book(Cache.Helps.Eligible);
        await OrLookAgain(Helps.SendHelpToAll(), GetHelpsAndHelpers);

        // Some may have been helped by others meanwhile: how many were left, only the server knows.
        Refresh.Fetch().Forget();
        GetHelpsAndHelpers().Forget();
    });

    public void Dispose()
    {
        _membership.Dispose();
        Pushes.Unsubscribe(IClans.ApplicationApproved);
        Pushes.Unsubscribe(IClanPackages.Claimed);
        Pushes.Unsubscribe(IClanPackages.Created);
        Pushes.Unsubscribe(IClans.RemovedFromClan);
        Pushes.Unsubscribe(IChestHelps.ManyUpdated);
        Pushes.Unsubscribe(IChestHelps.Updated);
        Pushes.Unsubscribe(IChestHelps.Deleted);
        Pushes.Unsubscribe(IClans.MemberStatusUpdated);
    }

    private Task Enter(DataClan clan)
    {
        Cache.EnterClan(clan);
        return GetNews();
    }

    /// <summary>Reads with which chests members want help, and what they have bought for each other. Of what comes later, the server tells.</summary>
    private async Task GetWishesAndGifts()
    {
        var features = Caches.FeatureToggleCache.FeatureStatus;
        if (features.ClanChestHelp)
            await GetChestHelps();

        if (features.ClanPurchases)
            await GetClanPurchases(PlayerPreferences.GetLastTimeInPurchaseViewTimestamp());
    }

    private async Task NoteClaim(string purchaseId)
    {
        if (Cache.Packages.Find(purchaseId) != null)
        {
            Cache.Packages.NoteClaim(purchaseId);
            return;
        }

        // The player may not have looked at the purchases yet, but has his part of this one if it is his.
        var answer = await Packages.GetClanPurchases(new GetClanPurchasesArgs());
        if (answer.RecentClaims.FirstOrDefault(claim => claim.Id == purchaseId) is { } own)
            ClanPackageRules.Share(Account, own.Type, Caches.Clock.Now());
    }

    /// <summary>Waits for an answer. After a refusal the list was old, and is read anew.</summary>
    private static async Task OrLookAgain(Task request, Func<Task> look)
    {
        try
        {
            await request;
        }
        catch (RequestException)
        {
            look().Forget();
            throw;
        }
    }

    /// <summary>Reads who waits for help, and how often everybody has given some.</summary>
    private async Task GetHelpsAndHelpers()
    {
        await GetChestHelps();
        if (Cache.HasClan)
            await GetClan(Cache.ClanId);
    }

    private void Book(IReadOnlyList<ChestHelpRequest> requests)
    {
        using var _ = Account.Hold();
        var self = Cache.PlayerInfo;
        (self.Helps, self.CurrentWeekHelps) = (self.Helps + requests.Count, self.CurrentWeekHelps + requests.Count);
        foreach (var request in requests)
            ChestHelpRules.Give(Account, request.ChestType, Caches.Clock.Now());

        Cache.Helps.Update(requests.Select(request => new ChestHelpRequest(request)
        {
            Helped = true,
            HelpsReceived = request.HelpsReceived + 1,
            ExpiresAt = request.ExpiresAt - (ulong)Account.Config.ClanConfig.GetTimeReducedPerHelp(request.ChestType),
        }));
    }

    private sealed record NewClan;

    private sealed record Application(string ClanId);

    private sealed record Share(string PurchaseId);

    private sealed record Wish(int Slot);

    private sealed record Help(string RequestId);

    private sealed record HelpForAll;
}
