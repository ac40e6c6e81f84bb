using Protos;

namespace Game.Account.Prestige;

public static class ProtoPrestigeExtensions
{
    /// <summary>Names the text of a title.</summary>
    public static string LocalizationKey(this PrestigeTitle title) => $"prestige_title_{(int)title}";

    /// <summary>By how many percent a tier increases what the player earns of a currency.</summary>
    public static int GetCurrencyBoost(this PrestigeTier tier, string currencyType) =>
        tier.Rewards.Where(reward => reward.Category == RewardCategory.CurrencyBoost && reward.Type == currencyType).Sum(static reward => (int)reward.Amount);

    /// <summary>Players of the tier hit less hard.</summary>
    public static bool HasHandicap(this PrestigeTier tier) => tier.HandicapFactor > float.Epsilon;
}
