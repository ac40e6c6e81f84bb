namespace Game.Metagame.AbTests;

/// <summary>Hears in which groups of A/B tests the player is.</summary>
public interface IAbTestAnalytics
{
    void LocalABTestAttribution(string test, string group, int version)
    {
    }
}
