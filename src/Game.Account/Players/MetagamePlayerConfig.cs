using Protos;

namespace Game.Account.Players;

/// <summary>What it costs to change one's name, and to have gems where gold is missing.</summary>
public sealed class MetagamePlayerConfig
{
    /// <summary>By how much gold is worth less from league to league.</summary>
    private const float LeagueDivisor = 1.1f;

    private ConfigPlayer _config = new();

    public void UpdateConfig(ConfigPlayer? config) => _config = config ?? new ConfigPlayer();

    /// <param name="usagesCount">How often the name was changed before.</param>
    public int GetChangeNameCost(int usagesCount) =>
        _config.ChangeNameCosts is { Count: > 0 } costs ? (int)costs[Math.Clamp(usagesCount, 0, costs.Count - 1)].Price : 0;

    public ulong GetChangeNameCooldownInSecs() => _config.ChangeNameCooldown;

    /// <summary>The gems that take the place of gold that a player lacks.</summary>
    public int GetGemsNeedForMissingGold(int missingGold, int playerLeague, bool isEconomyGroupOne)
    {
        var (least, multiplier, exponent, gold) = isEconomyGroupOne
            ? (_config.CurrencyExchangeByLeagueMin, _config.CurrencyExchangeByLeagueMultiplier, _config.CurrencyExchangeByLeagueExpMultiplier, missingGold / Math.Pow(LeagueDivisor, playerLeague - 1))
            : (_config.CurrencyExchangeMin, _config.CurrencyExchangeMultiplier, _config.CurrencyExchangeExpMultiplier, missingGold);
        var gems = Math.Round(Math.Exp(Math.Log10(Math.Max(0, gold)) * exponent) * multiplier);
        return (int)Math.Max(least, Math.Min(int.MaxValue, gems));
    }
}
