using Protos;

namespace Game.Account.Players;

/// <summary>The prices of changing the name, and of gold in gems.</summary>
public sealed class MetagamePlayerConfig
{
    /// <summary>The factor by which gold becomes cheaper from one league to the next.</summary>
    private const float LeagueDivisor = 1.1f;

    private ConfigPlayer _config = new();

    public void UpdateConfig(ConfigPlayer? config) => _config = config ?? new ConfigPlayer();

    /// <param name="usagesCount">The number of previous name changes.</param>
    public int GetChangeNameCost(int usagesCount) =>
        _config.ChangeNameCosts is { Count: > 0 } costs ? (int)costs[Math.Clamp(usagesCount, 0, costs.Count - 1)].Price : 0;

    public ulong GetChangeNameCooldownInSecs() => _config.ChangeNameCooldown;

    /// <summary>The price in gems of the gold that a player lacks.</summary>
    public int GetGemsNeedForMissingGold(int missingGold, int playerLeague, bool isEconomyGroupOne)
    {
        var (least, multiplier, exponent, gold) = isEconomyGroupOne
            ? (_config.CurrencyExchangeByLeagueMin, _config.CurrencyExchangeByLeagueMultiplier, _config.CurrencyExchangeByLeagueExpMultiplier, missingGold / Math.Pow(LeagueDivisor, playerLeague - 1))
            : (_config.CurrencyExchangeMin, _config.CurrencyExchangeMultiplier, _config.CurrencyExchangeExpMultiplier, missingGold);
        var gems = Math.Round(Math.Exp(Math.Log10(Math.Max(0, gold)) * exponent) * multiplier);
        return (int)Math.Max(least, Math.Min(int.MaxValue, gems));
    }
}
