using Game.Account.AbTests;
using Game.Account.Characters;
using Protos;

namespace Game.Account.Shop;

/// <summary>A promotion that makes the upgrades of some characters cheaper.</summary>
public static class UpgradeManiaRules
{
    public static bool IsAvailable(PlayerAccount account, long now) =>
        account.IsAbTestFeatureOn("upgrade_mania") && account.Get<LiveopsPromos>().Data.UpgradeManiaInstance is { } mania && PromotionRules.IsWithin(mania.StartTime, mania.EndTime, now);

    /// <summary>The discount for upgrades of a level, counted from 1, as a share from 0 to 1. An invalid discount counts as 0.</summary>
    public static float GetDiscount(PlayerAccount account, string charId, int level, long now) =>
        IsAvailable(account, now) && account.Get<LiveopsPromos>().Data.UpgradeManiaInstance.CharDiscountsByLevel.TryGetValue(charId, out var discounts)
        && discounts.Discounts.ElementAtOrDefault(level - 1) is >= 0 and <= 1 and var share
            ? share
            : 0;

    /// <summary>The discount for the next upgrade that costs the character's player gold; 0 if there is none left.</summary>
    public static float GetNextDiscount(PlayerAccount account, string charId, long now) =>
        IsAvailable(account, now) && UpgradeRules.FindNextForGold(account, charId) is { } next ? GetDiscount(account, charId, next.RootLevelValue, now) : 0;

    /// <summary>True if the promotion makes an upgrade cheaper that the player can still buy.</summary>
    public static bool IsOfUse(PlayerAccount account, long now) =>
        IsAvailable(account, now) && account.Get<LiveopsPromos>().Data.UpgradeManiaInstance.CharDiscountsByLevel.Keys.Any(charId => CharacterRules.Has(account, charId) && GetNextDiscount(account, charId, now) > 0);
}
