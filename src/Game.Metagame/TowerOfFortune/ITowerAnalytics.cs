namespace Game.Metagame.TowerOfFortune;

/// <summary>Hears what players pay in the tower of fortune.</summary>
public interface ITowerAnalytics
{
    /// <param name="source">What for.</param>
    /// <param name="currency">"free", "softcurrency" or "hardcurrency".</param>
    void TowerOfFortuneCurrencySpent(string source, string currency, long amount)
    {
    }
}
