namespace Game.Metagame.PiggyBank;

/// <summary>Hears how the piggy bank fills.</summary>
public interface IPiggyBankAnalytics
{
    /// <param name="oldFillPercentage">From 0 to 1, as the next.</param>
    void IncreasePiggyBankPoints(int pointsAdded, double oldFillPercentage, double newFillPercentage, int piggyBankLevel, int piggyBankLeague)
    {
    }

    void FillPiggyBank(int piggyBankLeague, int piggyBankLevel, int costToOpen)
    {
    }
}
