using Game.Account.Rewards;
using Protos;

namespace Game.Account.SpinWheels;

/// <summary>Converts the prizes of wheels to rewards.</summary>
public static class SpinWheelRules
{
    /// <summary>The valid categories of prizes.</summary>
    public static IEnumerable<string> Categories => ["coins", "gems", .. Enum.GetNames<RewardCategory>().Select(static name => name.ToLowerInvariant())];

    /// <summary>False for an unknown category, whose prizes become tokens of a random item.</summary>
    public static bool IsKnown(WedgeReward prize) => prize.Category is "coins" or "gems" || FindCategory(prize.Category) != null;

    /// <summary>Converts a prize from the format of the live-ops services.</summary>
    public static Reward ToReward(WedgeReward prize)
    {
        var (category, type, rarity) = prize switch
        {
            { Category: "coins" } => (RewardCategory.Currency, "soft", 0u),
            { Category: "gems" } => (RewardCategory.Currency, "hard", 0u),
            { Category: "item", Id: "bronze" } => (RewardCategory.Item, ProtoRewardExtension.PreferUnlocked, 1u),
            { Category: "item", Id: "silver" } => (RewardCategory.Item, ProtoRewardExtension.PreferUnlocked, 2u),
            { Category: "item", Id: "gold" } => (RewardCategory.Item, ProtoRewardExtension.PreferUnlocked, 3u),
            { Category: "item", Id: "unique" } => (RewardCategory.Item, ProtoRewardExtension.PreferUnlocked, 4u),
            _ when FindCategory(prize.Category) is { } known => (known, prize.Id, 0u),
            _ => (RewardCategory.Item, ProtoRewardExtension.Unlocked, 0u),
        };
        return new Reward { Category = category, Type = type, Key = type, Rarity = rarity, Amount = (uint)Math.Max(0, prize.Quantity) };
    }

    private static RewardCategory? FindCategory(string name) =>
        Enum.TryParse<RewardCategory>(name, ignoreCase: true, out var category) && Enum.IsDefined(category) ? category : null;
}
