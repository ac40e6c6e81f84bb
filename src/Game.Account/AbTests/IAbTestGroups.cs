namespace Game.Account.AbTests;

/// <summary>Tells a player's group in each A/B test. Implemented by the account and by the client's cache.</summary>
public interface IAbTestGroups
{
    /// <summary>The player's group; the configuration's default group if the player is in none; empty for an unknown test.</summary>
    string GetAbTestGroupByKey(string key);
}
