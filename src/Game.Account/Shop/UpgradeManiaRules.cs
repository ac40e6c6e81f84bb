using Game.Account.AbTests;
using Protos;

namespace Game.Account.Shop;

/// <summary>Makes some characters' upgrades cheaper for a while.</summary>
public static class UpgradeManiaRules
{
    public static bool IsAvailable(PlayerAccount account, long now) =>
        account.IsAbTestFeatureOn("upgrade_mania") && account.Get<LiveopsPromos>().Data.UpgradeManiaInstance is { } mania && PromotionRules.IsWithin(mania.StartTime, mania.EndTime, now);

    /// <summary>The share by which what can be had on a level, counted from 1, is cheaper. One that no price can have counts as none.</summary>
    public static float GetDiscount(PlayerAccount account, string charId, int level, long now) =>
        IsAvailable(account, now) && account.Get<LiveopsPromos>().Data.UpgradeManiaInstance.CharDiscountsByLevel.TryGetValue(charId, out var discounts)
        && discounts.Discounts.ElementAtOrDefault(level - 1) is >= 0 and <= 1 and var share
            ? share
            : 0;
}
