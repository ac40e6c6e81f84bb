namespace Game.Account.Leagues;

/// <summary>Increases amounts of gold and gems with the player's league, and rounds them up.</summary>
public static class EconomyEarthquake
{
    private const double GoldGrowth = 1.1;
    private const double GemGrowth = 1.05;
    private const int GoldStep = 100;
    private const int GemStep = 10;

    public static int CalculateEQAdjustedSoftCurrency(int softAmount, int playerLeague, float baseMultiplier) =>
        RoundUp((int)(Math.Pow(GoldGrowth, playerLeague - 1) * (softAmount * baseMultiplier)), GoldStep);

    public static int CalculateEQAdjustedHardCurrency(int hardAmount, int playerLeague, bool useRounding)
    {
        var gems = (int)(Math.Pow(GemGrowth, playerLeague - 1) * hardAmount);
        return useRounding ? RoundUp(gems, GemStep) : gems;
    }

    private static int RoundUp(int amount, int step) => amount % step == 0 ? amount : amount / step * step + step;
}
