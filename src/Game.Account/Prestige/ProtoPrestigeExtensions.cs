using Protos;

namespace Game.Account.Prestige;

public static class ProtoPrestigeExtensions
{
    /// <summary>The key of the title's text.</summary>
    public static string LocalizationKey(this PrestigeTitle title) => $"prestige_title_{(int)title}";

    /// <summary>The percentage by which a tier increases the player's earnings of a currency.</summary>
    public static int GetCurrencyBoost(this PrestigeTier tier, string currencyType) =>
        tier.Rewards.Where(reward => reward.Category == RewardCategory.CurrencyBoost && reward.Type == currencyType).Sum(static reward => (int)reward.Amount);

    /// <summary>True if players of the tier do less damage.</summary>
    public static bool HasHandicap(this PrestigeTier tier) => tier.HandicapFactor > float.Epsilon;
}
