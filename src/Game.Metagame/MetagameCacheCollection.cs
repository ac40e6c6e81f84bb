using System.Reflection;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Rewards;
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

/// <summary>All caches of one player.</summary>
/// <remarks>
/// Previews use a collection of their own, so that they cannot change the real account.
/// Screens and clients get single caches as dependencies, from the collection of the logged-in player.
/// </remarks>
public sealed class MetagameCacheCollection : IDisposable
{
    /// <summary>All cache classes. Each is constructed with its collection as argument.</summary>
    private static readonly Type[] Kinds =
    [
        .. typeof(IMetagameCache).Assembly.GetTypes().Where(static type => !type.IsAbstract && type.IsAssignableTo(typeof(IMetagameCache))).OrderBy(static type => type.FullName, StringComparer.Ordinal),
    ];

    private readonly Dictionary<Type, IMetagameCache> _caches = [];
    private readonly MetagameCacheCollection? _real;
    private readonly List<IDisposable>? _reactions;
    private readonly Changes _configChanges = new();

    public MetagameCacheCollection(PlayerAccount account, SafeClock clock)
    {
        (Account, Clock, _reactions) = (account, clock, []);
        Account.ReadingConfig += _configChanges.Read;
        foreach (var kind in Kinds)
            Get(kind);
    }

    /// <summary>Creates a collection for previews: sections that rewards can change
    /// are copied, and the others are shared with the real collection.</summary>
    private MetagameCacheCollection(MetagameCacheCollection real)
    {
        (Account, Clock, _real, _configChanges) = (real.Account.Copy(RewardRules.Sections.Contains), real.Clock, real, real._configChanges);
        Account.ReadingConfig += _configChanges.Read;
    }

    /// <summary>The account, on which the rules work.</summary>
    public PlayerAccount Account { get; }

    /// <summary>The server's time, which applies to everything in the account.</summary>
    public SafeClock Clock { get; }

    public MetagameRemoteAbTestCache RemoteAbTestCache => Get<MetagameRemoteAbTestCache>();
    public MetagameSubscriptionCache SubscriptionCache => Get<MetagameSubscriptionCache>();
    public MetagameSeasonCache SeasonCache => Get<MetagameSeasonCache>();
    public MetagameUnlockedFeaturesCache UnlockedFeaturesCache => Get<MetagameUnlockedFeaturesCache>();
    public MetagamePlayerCache PlayerCache => Get<MetagamePlayerCache>();
    public MetagameInventoryCache InventoryCache => Get<MetagameInventoryCache>();
    public MetagameAdsCache AdsCache => Get<MetagameAdsCache>();
    public MetagameChestCache ChestCache => Get<MetagameChestCache>();
    public MetagameMissionsCache MissionsCache => Get<MetagameMissionsCache>();
    public MetagameItemCache ItemCache => Get<MetagameItemCache>();
    public MetagameStickerCache StickerCache => Get<MetagameStickerCache>();
    public MetagameShopCache ShopCache => Get<MetagameShopCache>();
    public MetagameLoadoutCache LoadoutCache => Get<MetagameLoadoutCache>();
    public MetagameClanCache ClanCache => Get<MetagameClanCache>();
    public MetagamePiggyBankCache PiggyBankCache => Get<MetagamePiggyBankCache>();
    public MetagameGooglePlayPassCache GooglePlayPassCache => Get<MetagameGooglePlayPassCache>();
    public MetagameTeamCache TeamCache => Get<MetagameTeamCache>();
    public MetagameFeatureToggleCache FeatureToggleCache => Get<MetagameFeatureToggleCache>();
    public MetagameLiveOpsEventsCache LiveOpsEventsCache => Get<MetagameLiveOpsEventsCache>();
    public MetagameRemoteActionsCache RemoteActionsCache => Get<MetagameRemoteActionsCache>();
    public MetagameBattlePassRoadCache BattlePassRoadCache => Get<MetagameBattlePassRoadCache>();
    public MetagameFriendsCache FriendsCache => Get<MetagameFriendsCache>();
    public MetagameAccountCache AccountCache => Get<MetagameAccountCache>();
    public MetagameMetaCache MetaCache => Get<MetagameMetaCache>();
    public MetagameScheduledDiscountCache ScheduledDiscountCache => Get<MetagameScheduledDiscountCache>();
    public MetagameCratePromosCache CratePromosCache => Get<MetagameCratePromosCache>();
    public MetagameSagaMapCache SagaMapCache => Get<MetagameSagaMapCache>();
    public MetagamePlayerStatusCache PlayerStatusCache => Get<MetagamePlayerStatusCache>();
    public MetagamePlayerCrateEventsCache PlayerCrateEventsCache => Get<MetagamePlayerCrateEventsCache>();
    public MetagameBlastCache BlastCache => Get<MetagameBlastCache>();
    public MetagameCollectionsCache CollectionsCache => Get<MetagameCollectionsCache>();

    /// <summary>The number of times that the account has been loaded from the server.</summary>
    public int Logins { get; private set; }

    /// <summary>Registers these caches and their clock as those that dependencies get.</summary>
    public void Serve()
    {
        var runtime = Runtime.Current;
        runtime.Set(this);
        runtime.Set(Clock);
        foreach (var cache in _caches.Values)
            cache.Serve(runtime);
    }

    /// <summary>The cache of a class, created at first use.</summary>
    public TCache Get<TCache>() where TCache : class, IMetagameCache => (TCache)Get(typeof(TCache));

    /// <summary>Creates a preview for the contents of an opened chest while they can still be re-rolled.</summary>
    public MetagameCacheCollection CloneForRewards() => new(this);

    /// <summary>Updates all caches with the server's answer to a login. The cache objects stay the same.</summary>
    /// <param name="isFirst">True for the first login since the start of the client. Only its answer contains some of the data.</param>
    public void Fill(AuthenticatePlayerAnswer answer, bool isFirst)
    {
        Logins++;
        using var _ = Account.Hold();
        RemoteAbTestCache.UpdateCache(new DataAbTests { Groups = { answer.AbTests } });
        Account.Config.CharacterConfig.IsNewTrophyRoad = RemoteAbTestCache.HasNewCharacterLeagues;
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

    /// <summary>Updates the sections that the server has sent.</summary>
    public void Correct(AccountSections truth)
    {
        Logins++;
        InventoryCache.KeepPoints(() => Account.Replace(truth.Sections.AsReadOnly()));
    }

    /// <summary>Stops all reactions to the passing of time.</summary>
    public void Dispose()
    {
        foreach (var reaction in _reactions ?? [])
            reaction.Dispose();
    }

    internal void Add(IMetagameCache cache) => _caches.Add(cache.GetType(), cache);

    /// <summary>Calls back whenever a rule reports an event of this type. Previews ignore it.</summary>
    internal void Hear<T>(Action<T> hear)
    {
        if (_reactions == null)
            return;

        Account.Happened += whatHappened =>
        {
            if (whatHappened is T heard)
                Guard.Run(hear, heard);
        };
    }

    internal void React<T>(Func<T> read, Action<T> react) => _reactions?.Add(new Reaction<T>(null, read, react));

    private IMetagameCache Get(Type kind)
    {
        if (_caches.TryGetValue(kind, out var known))
            return known;

        if (_real?.Get(kind) is { } real && !RewardRules.Sections.Contains(real.Message))
            return real;

        return (IMetagameCache)Activator.CreateInstance(kind, BindingFlags.DoNotWrapExceptions, null, [this], null)!;
    }
}
