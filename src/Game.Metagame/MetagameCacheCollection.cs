using Game.Account;
using Game.Metagame.AbTests;
using Game.Metagame.Ads;
using Game.Metagame.BattlePass;
using Game.Metagame.Blasts;
using Game.Metagame.Characters;
using Game.Metagame.Chests;
using Game.Metagame.Clans;
using Game.Metagame.Collections;
using Game.Metagame.Events;
using Game.Metagame.Friends;
using Game.Metagame.Items;
using Game.Metagame.Missions;
using Game.Metagame.PiggyBank;
using Game.Metagame.Players;
using Game.Metagame.RemoteActions;
using Game.Metagame.SagaMaps;
using Game.Metagame.Seasons;
using Game.Metagame.Shop;
using Game.Metagame.Stickers;
using Game.Metagame.Subscriptions;
using Game.Metagame.Teams;
using Game.Metagame.TrophyRoad;
using Game.Platform.Clock;
using Protos;

namespace Game.Metagame;

/// <summary>All caches of one player, which find each other here.</summary>
/// <remarks>
/// Caches that preview something belong to a collection of their own, so that nothing of it gets into the real account.
/// Screens and clients ask for single caches as dependencies: those of the player who is logged in.
/// </remarks>
public sealed class MetagameCacheCollection : IDisposable
{
    private static readonly HashSet<Type> Copied =
    [
        typeof(Subscription),
        typeof(DataUnlockedFeatures),
        typeof(DataPlayer),
        typeof(DataInventory),
        typeof(DataPlayerChests),
        typeof(DataMissions),
        typeof(DataItems),
        typeof(DataPlayerStickers),
        typeof(DataLoadouts),
        typeof(SagaMap),
        typeof(GetBlastsResponse),
        typeof(GetPlayerAlbumsAnswer),
        typeof(DataPiggyBank),
        typeof(DataEvents),
    ];

    private readonly List<IMetagameCache> _own = [];
    private readonly List<IDisposable>? _reactions;
    private readonly Changes _configChanges = new();

    public MetagameCacheCollection(PlayerAccount account, SafeClock clock)
    {
        (Account, Clock, _reactions) = (account, clock, []);
        Account.ReadingConfig += _configChanges.Read;
        RemoteAbTestCache = new(this);
        SubscriptionCache = new(this);
        SeasonCache = new(this);
        UnlockedFeaturesCache = new(this);
        PlayerCache = new(this);
        InventoryCache = new(this);
        AdsCache = new(this);
        ChestCache = new(this);
        MissionsCache = new(this);
        ItemCache = new(this);
        StickerCache = new(this);
        ShopCache = new(this);
        LoadoutCache = new(this);
        ClanCache = new(this);
        PiggyBankCache = new(this);
        GooglePlayPassCache = new(this);
        TeamCache = new(this);
        FeatureToggleCache = new(this);
        LiveOpsEventsCache = new(this);
        RemoteActionsCache = new(this);
        BattlePassRoadCache = new(this);
        FriendsCache = new(this);
        AccountCache = new(this);
        MetaCache = new(this);
        ScheduledDiscountCache = new(this);
        CratePromosCache = new(this);
        SagaMapCache = new(this);
        PlayerStatusCache = new(this);
        PlayerCrateEventsCache = new(this);
        BlastCache = new(this);
        CollectionsCache = new(this);
    }

    /// <summary>A collection on which rewards can be tried: what they change is copied, the rest is that of the real one.</summary>
    private MetagameCacheCollection(MetagameCacheCollection real)
    {
        (Account, Clock, _configChanges) = (real.Account.Copy(Copied.Contains), real.Clock, real._configChanges);
        Account.ReadingConfig += _configChanges.Read;
        RemoteAbTestCache = real.RemoteAbTestCache;
        SubscriptionCache = new(this);
        SeasonCache = real.SeasonCache;
        UnlockedFeaturesCache = new(this);
        PlayerCache = new(this);
        InventoryCache = new(this);
        AdsCache = real.AdsCache;
        ChestCache = new(this);
        MissionsCache = new(this);
        ItemCache = new(this);
        StickerCache = new(this);
        ShopCache = real.ShopCache;
        LoadoutCache = new(this);
        ClanCache = real.ClanCache;
        PiggyBankCache = new(this);
        GooglePlayPassCache = real.GooglePlayPassCache;
        TeamCache = real.TeamCache;
        FeatureToggleCache = real.FeatureToggleCache;
        LiveOpsEventsCache = new(this);
        RemoteActionsCache = real.RemoteActionsCache;
        BattlePassRoadCache = real.BattlePassRoadCache;
        FriendsCache = real.FriendsCache;
        AccountCache = real.AccountCache;
        MetaCache = real.MetaCache;
        ScheduledDiscountCache = real.ScheduledDiscountCache;
        CratePromosCache = real.CratePromosCache;
        SagaMapCache = new(this);
        PlayerStatusCache = real.PlayerStatusCache;
        PlayerCrateEventsCache = real.PlayerCrateEventsCache;
        BlastCache = new(this);
        CollectionsCache = new(this);
    }

    /// <summary>The messages behind the caches, on which the rules work.</summary>
    public PlayerAccount Account { get; }

    /// <summary>The server's time, which everything of the account goes by.</summary>
    public SafeClock Clock { get; }

    public MetagameRemoteAbTestCache RemoteAbTestCache { get; }
    public MetagameSubscriptionCache SubscriptionCache { get; }
    public MetagameSeasonCache SeasonCache { get; }
    public MetagameUnlockedFeaturesCache UnlockedFeaturesCache { get; }
    public MetagamePlayerCache PlayerCache { get; }
    public MetagameInventoryCache InventoryCache { get; }
    public MetagameAdsCache AdsCache { get; }
    public MetagameChestCache ChestCache { get; }
    public MetagameMissionsCache MissionsCache { get; }
    public MetagameItemCache ItemCache { get; }
    public MetagameStickerCache StickerCache { get; }
    public MetagameShopCache ShopCache { get; }
    public MetagameLoadoutCache LoadoutCache { get; }
    public MetagameClanCache ClanCache { get; }
    public MetagamePiggyBankCache PiggyBankCache { get; }
    public MetagameGooglePlayPassCache GooglePlayPassCache { get; }
    public MetagameTeamCache TeamCache { get; }
    public MetagameFeatureToggleCache FeatureToggleCache { get; }
    public MetagameLiveOpsEventsCache LiveOpsEventsCache { get; }
    public MetagameRemoteActionsCache RemoteActionsCache { get; }
    public MetagameBattlePassRoadCache BattlePassRoadCache { get; }
    public MetagameFriendsCache FriendsCache { get; }
    public MetagameAccountCache AccountCache { get; }
    public MetagameMetaCache MetaCache { get; }
    public MetagameScheduledDiscountCache ScheduledDiscountCache { get; }
    public MetagameCratePromosCache CratePromosCache { get; }
    public MetagameSagaMapCache SagaMapCache { get; }
    public MetagamePlayerStatusCache PlayerStatusCache { get; }
    public MetagamePlayerCrateEventsCache PlayerCrateEventsCache { get; }
    public MetagameBlastCache BlastCache { get; }
    public MetagameCollectionsCache CollectionsCache { get; }

    /// <summary>How often the server has told the whole account.</summary>
    public int Logins { get; private set; }

    /// <summary>Makes these the caches, and their clock the one, that screens and clients get.</summary>
    public void Serve()
    {
        var runtime = Runtime.Current;
        runtime.Set(this);
        runtime.Set(Clock);
        foreach (var cache in _own)
            cache.Serve(runtime);
    }

    /// <summary>Copies into which an opened chest's rewards go while the player may still draw again.</summary>
    public MetagameCacheCollection CloneForRewards() => new(this);

    /// <summary>Takes over what the server says at a login; every cache stays the object that it was.</summary>
    /// <param name="isFirst">Some things are told at the first login of a run only.</param>
    public void Fill(AuthenticatePlayerAnswer answer, bool isFirst)
    {
        Logins++;
        using var _ = Account.Hold();
        RemoteAbTestCache.UpdateCache(new DataAbTests { Groups = { answer.AbTests } });
        Account.Config.CharacterConfig.IsNewTrophyRoad = RemoteAbTestCache.IsAbTestFeatureOn("trophy_road_revamp");
        PlayerCache.UpdateCache(answer.DataPlayer);
        InventoryCache.UpdateCache(answer.DataInventory);
        ChestCache.UpdateCache(answer.DataPlayerChests);
        MissionsCache.UpdateCache(answer.DataMissions);
        ItemCache.UpdateCache(answer.DataItems);
        LoadoutCache.UpdateCache(answer.DataLoadouts);
        ClanCache.UpdateCache(answer.DataClan);
        PiggyBankCache.UpdateCache(answer.PiggyBank);
        TeamCache.UpdateCache(answer.Team);
        SubscriptionCache.UpdateCache(answer.Subscription);
        FeatureToggleCache.UpdateCache(answer.FeatureStatus);
        SeasonCache.UpdateCache(answer.DataSeason);
        LiveOpsEventsCache.UpdateCache(answer.DataEvents);
        StickerCache.UpdateCache(answer.DataStickers);
        BattlePassRoadCache.UpdateCache(answer.DataBattlePassRoad);
        RemoteActionsCache.UpdateCache(new DataRemoteActions { Config = answer.RemoteActionsConfig });
        MetaCache.UpdateCache(answer.DataMeta);
        UnlockedFeaturesCache.UpdateCache(new DataUnlockedFeatures { Features = { answer.UnlockedFeatures } });
        _configChanges.Raise();
        if (!isFirst)
            return;

        AccountCache.UpdateCache(answer.AppAccountMigration);
        GooglePlayPassCache.UpdateCache(answer.GooglePlayPass);
    }

    /// <summary>Lets time change nothing here any more.</summary>
    public void Dispose()
    {
        foreach (var reaction in _reactions ?? [])
            reaction.Dispose();
    }

    internal void Add(IMetagameCache cache) => _own.Add(cache);

    /// <summary>Calls back whenever a rule reports something of this kind, unless this is a preview.</summary>
    internal void Hear<T>(Action<T> hear)
    {
        if (_reactions == null)
            return;

        Account.Happened += whatHappened =>
        {
            if (whatHappened is T heard)
                hear(heard);
        };
    }

    internal void React<T>(Func<T> read, Action<T> react) => _reactions?.Add(new Reaction<T>(null, read, react));
}
