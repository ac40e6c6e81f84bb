namespace Game.Account.Characters;

/// <summary>Tells which characters the player has.</summary>
public interface ICharacterOwnership
{
    bool HasCharacter(string characterKey);

    /// <summary>True while the character is available only in early-access offers.</summary>
    bool IsCharEarlyAccess(string characterKey);
}
