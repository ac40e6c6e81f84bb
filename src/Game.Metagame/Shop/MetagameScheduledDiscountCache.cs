using Game.Account.AbTests;
using Game.Account.Chests;
using Game.Account.Shop;
using Game.Metagame.AbTests;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>The promotions that run for a time: more gold in chests, second draws, cheaper upgrades, more tickets and trophies.</summary>
public sealed class MetagameScheduledDiscountCache(MetagameCacheCollection caches) : MetagameCache<MetagameScheduledDiscountCache, LiveopsPromos>(caches)
{
    public bool IsCoinRushAvailable => PromotionRules.IsCoinRushAvailable(Account, Clock.Now());
    public bool IsUpgradeManiaAvailable => UpgradeManiaRules.IsAvailable(Account, Clock.Now());
    public bool IsClanBonusAvailable => PromotionRules.IsClanBonusAvailable(Account, Clock.Now());
    public bool IsTrophyMultiplierAvailable => PromotionRules.IsTrophyMultiplierAvailable(Account, Clock.Now());
    public bool IsFreeReRollFeatureAvailable => ReRollRules.IsFreeAvailable(Account, Clock.Now());
    public bool IsPaidReRollFeatureAvailable => ReRollRules.IsPaidAvailable(Account);
    public bool HasActiveMiniCollection => PromotionRules.HasActiveMiniCollection(Account, Clock.Now());

    public bool IsCollectionsMvpAvailable =>
        Account.IsCollectionsMvpOn && (Account.IsMiniCollectionsFromLiveopsPlatform ? HasActiveMiniCollection : GetCollectionsMvpData() is { Skins.Count: > 0 });

    public float CoinRushMultiplier => PromotionRules.GetCoinRushMultiplier(Account, Clock.Now());
    public int ClanBonusMultiplier => PromotionRules.GetClanBonusMultiplier(Account, Clock.Now());
    public int TrophyMultiplier => PromotionRules.GetTrophyMultiplier(Account, Clock.Now());

    /// <summary>What is scheduled, running or not; what is not scheduled is absent.</summary>
    public LiveopsPromos Promos => Data;

    public bool IsCharOnUpgradeMania(string charId) => IsUpgradeManiaAvailable && Data.UpgradeManiaInstance.CharDiscountsByLevel.ContainsKey(charId);

    /// <summary>The share by which what can be had on a level, counted from 1, is cheaper.</summary>
    public float GetUpgradeManiaDiscountOnChar(string charId, int level) => UpgradeManiaRules.GetDiscount(Account, charId, level, Clock.Now());

    public bool PlayerHasFreeReRoll(DataChest chest) => ReRollRules.HasFree(Account, chest, Clock.Now());
    public bool PlayerHasPaidReRoll(DataChest chest) => ReRollRules.HasPaid(Account, chest.Type);
    public bool PlayerHasAnyReRoll(DataChest chest) => PlayerHasFreeReRoll(chest) || PlayerHasPaidReRoll(chest);
    public bool PlayerFinishingReRoll(DataChest chest) => ReRollRules.IsFinishing(Account, chest, Clock.Now());

    /// <summary>The gems that the next draw costs.</summary>
    public int GetReRollValue(DataChest chest) => ReRollRules.GetPrice(Account, chest, Clock.Now());

    /// <summary>The skins that a small collection is about; none when there is none.</summary>
    public CollectionsMvpSpec? GetCollectionsMvpData() =>
        !Account.IsMiniCollectionsFromLiveopsPlatform ? new CollectionsMvpSpec(Caches.RemoteAbTestCache.GetCollectionsMvpSkins(), Account.GetCollectionsIconURL(), 0)
        : Data.MiniCollectionsInstance is { } collection
            ? new CollectionsMvpSpec([.. collection.CollectionsMvpSkins.Select(static skin => new PromotedSkin(skin.CharID, skin.SkinID))], collection.CollectionsMvpIcon, (long)collection.EndTime)
            : null;
}

/// <summary>Skins that belong together for a while.</summary>
/// <param name="BadgeUrl">The address of a picture.</param>
/// <param name="EndTime">In Unix seconds; 0 without an end.</param>
public sealed record CollectionsMvpSpec(IReadOnlyList<PromotedSkin> Skins, string BadgeUrl, long EndTime);
