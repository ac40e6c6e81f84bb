namespace Game.Account.Characters;

/// <summary>Knows which characters the player has.</summary>
public interface ICharacterOwnership
{
    bool HasCharacter(string characterKey);

    /// <summary>Offered for now only to those who buy it early.</summary>
    bool IsCharEarlyAccess(string characterKey);
}
