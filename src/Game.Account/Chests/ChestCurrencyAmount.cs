using Protos;

namespace Game.Account.Chests;

/// <summary>The minimum and maximum of a currency that a chest can hold.</summary>
/// <param name="MinBase">The minimum before the league multiplier; 0 without one.</param>
/// <param name="MaxBase">The maximum before the league multiplier; 0 without one.</param>
/// <param name="LeagueMultiplier">The multiplier of the league; 0 if each league has its own amounts.</param>
public readonly record struct ChestCurrencyAmount(int Min, int Max, int MinBase = 0, int MaxBase = 0, float LeagueMultiplier = 0)
{
    /// <summary>The probability that the chest holds any of it, from 0 to 1.</summary>
    public float Chance => Min > 0 ? 1 : (float)Max / (Max + 1);

    internal ChestCurrencyAmount Add(int min, int max) => this with { Min = Min + min, Max = Max + max };

    internal static ChestCurrencyAmount ByLeague(IReadOnlyList<ConfigChestCurrencyInterval> amounts, int league, float bonus) =>
        MetagameChestConfig.OfLeague(amounts, league) is { } amount ? new ChestCurrencyAmount((int)(amount.Min * bonus), (int)(amount.Max * bonus)) : default;

    internal static ChestCurrencyAmount Scaled(ConfigChestCurrencyInterval amount, float multiplier, float bonus) =>
        new((int)MathF.Round(multiplier * amount.Min * bonus), (int)MathF.Round(multiplier * amount.Max * bonus), (int)amount.Min, (int)amount.Max, multiplier);

    internal int Draw(Random random) => random.Next(Min, Math.Max(Min, Max) + 1);
}
