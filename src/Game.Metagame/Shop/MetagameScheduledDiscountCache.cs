using Game.Account.AbTests;
using Game.Account.Chests;
using Game.Account.Shop;
using Game.Metagame.AbTests;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>Temporary promotions: more gold in chests, second draws, cheaper upgrades, more clan tickets and trophies.</summary>
public sealed class MetagameScheduledDiscountCache(MetagameCacheCollection caches) : MetagameCache<MetagameScheduledDiscountCache, LiveopsPromos>(caches)
{
    public bool IsCoinRushAvailable => PromotionRules.IsCoinRushAvailable(Account, Clock.Now());
    public bool IsUpgradeManiaAvailable => UpgradeManiaRules.IsAvailable(Account, Clock.Now());

    /// <summary>Whether the promotion makes an upgrade cheaper that the player can still buy.</summary>
    public bool IsUpgradeManiaOfUse => UpgradeManiaRules.IsOfUse(Account, Clock.Now());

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

    /// <summary>The scheduled promotions, whether or not they are running. Others are null.</summary>
    public LiveopsPromos Promos => Data;

    public bool IsCharOnUpgradeMania(string charId) => IsUpgradeManiaAvailable && Data.UpgradeManiaInstance.CharDiscountsByLevel.ContainsKey(charId);

    /// <summary>The discount on a level of the upgrade tree, as a share from 0 to 1. Levels count from 1.</summary>
    public float GetUpgradeManiaDiscountOnChar(string charId, int level) => UpgradeManiaRules.GetDiscount(Account, charId, level, Clock.Now());

    /// <summary>The discount on the next upgrade of the character, as a share from 0 to 1.</summary>
    public float GetNextUpgradeManiaDiscount(string charId) => UpgradeManiaRules.GetNextDiscount(Account, charId, Clock.Now());

    public bool PlayerHasFreeReRoll(DataChest chest) => ReRollRules.HasFree(Account, chest, Clock.Now());
    public bool PlayerHasPaidReRoll(DataChest chest) => ReRollRules.HasPaid(Account, chest.Type);
    public bool PlayerHasAnyReRoll(DataChest chest) => PlayerHasFreeReRoll(chest) || PlayerHasPaidReRoll(chest);
    public bool PlayerFinishingReRoll(DataChest chest) => ReRollRules.IsFinishing(Account, chest, Clock.Now());

    /// <summary>The price of the next second draw in gems.</summary>
    public int GetReRollValue(DataChest chest) => ReRollRules.GetPrice(Account, chest, Clock.Now());

    /// <summary>The small collection of skins that is promoted; null if there is none.</summary>
    public CollectionsMvpSpec? GetCollectionsMvpData() =>
        !Account.IsMiniCollectionsFromLiveopsPlatform ? new CollectionsMvpSpec(Caches.RemoteAbTestCache.GetCollectionsMvpSkins(), Account.GetCollectionsIconURL(), 0)
        : Data.MiniCollectionsInstance is { } collection
            ? new CollectionsMvpSpec([.. collection.CollectionsMvpSkins.Select(static skin => new PromotedSkin(skin.CharID, skin.SkinID))], collection.CollectionsMvpIcon, (long)collection.EndTime)
            : null;
}

/// <summary>A temporary collection of skins.</summary>
/// <param name="BadgeUrl">The address of the collection's icon.</param>
/// <param name="EndTime">In Unix seconds; 0 if it has no end.</param>
public sealed record CollectionsMvpSpec(IReadOnlyList<PromotedSkin> Skins, string BadgeUrl, long EndTime);
