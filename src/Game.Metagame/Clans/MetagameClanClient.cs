using Game.Account;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>Sends the player's actions in clans to the server, and keeps the cache up to date.</summary>
/// <remarks>
/// Actions that need no change of the cache, such as approving an application, use <see cref="IClans"/> directly; the clan's chat reports them.
/// Helps and shares show at once, and are undone if another member was faster.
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
        Pushes.Subscribe(IClans.RemovedFromClan, _ => NoteRemoval());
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

    /// <summary>Loads a clan's data, and updates the cache if it is the player's clan.</summary>
    /// <exception cref="RequestException">The clan does not exist.</exception>
    public async Task<GetClanAnswer> GetClan(string clanId)
    {
        var clan = await Clans.GetClan(new DefaultArgs { Parameter = clanId });
        if (clanId == Cache.ClanId)
            Cache.SetClan(clanId, clan);

        return clan;
    }

    /// <summary>Loads all data of the player's clan.</summary>
    public async Task GetNews()
    {
        if (!Cache.HasClan)
            return;

        await GetClan(Cache.ClanId);
        await GetWishesAndGifts();
    }

    /// <summary>Founds a clan and pays for it.</summary>
    /// <exception cref="RequestException">The player cannot found a clan, or its settings are invalid.</exception>
    public Task CreateClan(ClanCreationArgs clan) => InFlight.Once(new NewClan(), async () =>
    {
        var answer = await Clans.CreateClan(clan);
        Rewards.Book(() => ClanRules.Found(Account, new DataClan { Id = answer.ClanId, Name = clan.Name.Trim(), Badge = clan.Badge ?? new ClanBadge() }));
        await GetClan(answer.ClanId);
        GetWishesAndGifts().Forget();
    });

    /// <summary>Changes the settings of the player's clan, except its name.</summary>
    /// <exception cref="RequestException">The player is not the owner.</exception>
    public async Task UpdateClan(ClanCreationArgs clan)
    {
        await Clans.UpdateClan(clan);
        await GetClan(Cache.ClanId);
    }

    /// <returns>True if the clan has accepted the player at once.</returns>
    /// <exception cref="RequestException">The player cannot apply to this clan now.</exception>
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
        {
            // Members may have helped with the player's chest just before.
            Refresh.Fetch().Forget();
            return;
        }

        Cache.RemoveMember(memberId);
        Cache.CheckIfOwnerChanged(answer.Owner);
    }

    /// <summary>Finds clans that the player could join.</summary>
    public async Task<IReadOnlyList<ClanSearchResult>> GetSuggestedClansList(IEnumerable<string> languages) =>
        Cache.RecommendedClans = (await Clans.RecommendClans(new RecommendClansArgs { Languages = { languages } })).Clans;

    /// <summary>Returns the best clans and the rank of the player's own clan. Without a clan, the player's own trophies are ranked.</summary>
    /// <param name="page">From 1.</param>
    public async Task<(IReadOnlyList<ClanSearchResult> Best, ClanRanking Own)> GetClanRankings(int numberOfClans, int page = 1)
    {
        var answer = await Clans.GetClanRankings(new GetClanRankingsArgs { Page = page, PageSize = numberOfClans });
        return (answer.TopClans, answer.PlayerClan ?? new ClanRanking { Score = (int)Account.Player.Data.Trophies });
    }

    /// <summary>Hides or shows the player's name on packages bought for the clan.</summary>
    public async Task SetShowPurchaseName(bool makeMeAnonymous)
    {
        Account.Player.Data.AnonymousPurchases = makeMeAnonymous;
        Account.Player.Touch();
        await Anonymity.UpdateAnonymousPurchases(new DefaultBoolArgs { Parameter = makeMeAnonymous });
    }

    /// <param name="lastSeen">Unix time at which the player last looked. Shares taken since then are reported.</param>
    public async Task GetClanPurchases(long lastSeen)
    {
        _lastSeenPurchases = lastSeen;
        Cache.Packages.Set(await Packages.GetClanPurchases(new GetClanPurchasesArgs { LastSeen = (ulong)lastSeen }));
    }

    /// <summary>Takes the player's share of a package.</summary>
    /// <exception cref="RequestException">There is no share for the player.</exception>
    public Task CollectClanPurchase(string purchaseId) => InFlight.Once(new Share(purchaseId), async () =>
    {
        if (Cache.Packages.Find(purchaseId) is not { } purchase || !Cache.Packages.CanClaim(purchase))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There is no share for the player.");

        Cache.Packages.Claim(purchase);
        await OrLookAgain(Packages.ClaimClanPurchase(new DefaultArgs { Parameter = purchaseId }), () => GetClanPurchases(_lastSeenPurchases));
    });

    /// <summary>Asks the clan for help with the chest that is unlocking.</summary>
    /// <exception cref="RequestException">Nobody can help with this chest.</exception>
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

    /// <summary>Helps a member with a chest. The player gets gold for it.</summary>
    /// <exception cref="RequestException">The player cannot help with this chest.</exception>
    public Task GiveChestHelp(string requestId) => InFlight.Once(new Help(requestId), async () =>
    {
        if (Cache.Helps.Find(requestId) is not { } request || !Cache.Helps.IsEligible(request))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot help with this chest.");

        Book([request]);
        await OrLookAgain(Helps.SendHelp(new DefaultArgs { Parameter = requestId }), GetHelpsAndHelpers);
    });

    /// <summary>Helps with all requests that the player can help with.</summary>
    public Task HelpAllClanmates() => InFlight.Once(new HelpForAll(), async () =>
    {
        Book(Cache.Helps.Eligible);
        await OrLookAgain(Helps.SendHelpToAll(), GetHelpsAndHelpers);

        // Other members may have completed some requests meanwhile. Only the server knows how many helps have counted.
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

    /// <remarks>The server repeats the message with each login, until the player has entered another clan.</remarks>
    private void NoteRemoval()
    {
        if (Cache.HasClan)
            Cache.ClearClan(kickedFromClan: true);
    }

    private Task Enter(DataClan clan)
    {
        Cache.EnterClan(clan);
        return GetNews();
    }

    /// <summary>Loads the requests for help and the packages. Later changes arrive as pushes.</summary>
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

        // The packages are not loaded yet. If this one is the player's own, the buyer's reward still has to be added.
        var answer = await Packages.GetClanPurchases(new GetClanPurchasesArgs());
        if (answer.RecentClaims.FirstOrDefault(claim => claim.Id == purchaseId) is { } own)
            ClanPackageRules.Share(Account, own.Type, Caches.Clock.Now());
    }

    /// <summary>Awaits a request. If it is refused or cancelled, the local list is wrong and is loaded again.</summary>
    private static async Task OrLookAgain(Task request, Func<Task> look)
    {
        try
        {
            await request;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            look().Forget();
            throw;
        }
    }

    /// <summary>Loads the requests for help, and the number of each member's helps.</summary>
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
