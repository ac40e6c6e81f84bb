using Game.Account.Routes;
using Protos;

namespace Game.Account.Characters;

/// <summary>What players do with their characters.</summary>
[Routes("metagame.characterHandler")]
public interface ICharacters
{
    /// <summary>Buys one node of the upgrade tree.</summary>
    [Panics] Task<CharacterUpgradeAnswer> UpgradeCharacterLevel(CharacterUpgradeArgs args);

    /// <summary>Buys a level together with all that the character lacks on the one below.</summary>
    [Panics] Task<CharacterUpgradeAnswer> UpgradeCharacterAllLevel(CharacterUpgradeAllArgs args);

    /// <summary>Spreads the points of weapons in another way.</summary>
    [Panics, RefusesByCode] Task<DefaultAnswer> UpdateWeaponPoints(UpdateWeaponPointsArgs args);

    /// <summary>Wins a character with treats.</summary>
    [Panics, RefusesByCode] Task<DefaultAnswer> UnlockCharacter(DefaultArgs charId);

    [Panics, RefusesByCode] Task<DefaultAnswer> ChangeCharSkin(ChangeSkinArgs args);

    /// <summary>The player has seen that he has a character.</summary>
    [OffQueue, Panics] Task<DefaultAnswer> MarkCharNotNew(DefaultArgs charId);
}
