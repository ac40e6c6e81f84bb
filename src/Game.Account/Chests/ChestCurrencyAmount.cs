using Protos;

namespace Game.Account.Chests;

/// <summary>The least and the most of a currency that a chest can hold.</summary>
/// <param name="MinBase">Without what the league adds; only where that is a factor.</param>
/// <param name="MaxBase"><inheritdoc cref="MinBase"/></param>
/// <param name="LeagueMultiplier">0 where the league gives amounts of its own.</param>
public readonly record struct ChestCurrencyAmount(int Min, int Max, int MinBase = 0, int MaxBase = 0, float LeagueMultiplier = 0)
{
    /// <summary>How likely there is any.</summary>
    public float Chance => Min > 0 ? 1 : (float)Max / (Max + 1);

    internal ChestCurrencyAmount Add(int min, int max) => this with { Min = Min + min, Max = Max + max };

    internal static ChestCurrencyAmount ByLeague(IReadOnlyList<ConfigChestCurrencyInterval> amounts, int league, float bonus) =>
        MetagameChestConfig.OfLeague(amounts, league) is { } amount ? new ChestCurrencyAmount((int)(amount.Min * bonus), (int)(amount.Max * bonus)) : default;

    internal static ChestCurrencyAmount Scaled(ConfigChestCurrencyInterval amount, float multiplier, float bonus) =>
        new((int)MathF.Round(multiplier * amount.Min * bonus), (int)MathF.Round(multiplier * amount.Max * bonus), (int)amount.Min, (int)amount.Max, multiplier);

    internal int Draw(Random random) => random.Next(Min, Math.Max(Min, Max) + 1);
}
