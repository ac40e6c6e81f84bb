namespace Game.Account.AbTests;

/// <summary>Knows in which group a player is in each A/B test: his account does, and the client's cache.</summary>
public interface IAbTestGroups
{
    /// <summary>The player's group; that of the configuration for a test of which he knows nothing, and an empty one for an unknown test.</summary>
    string GetAbTestGroupByKey(string key);
}
