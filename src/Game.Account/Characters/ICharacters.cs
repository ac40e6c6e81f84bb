using Game.Account.Routes;
using Protos;

namespace Game.Account.Characters;

/// <summary>Upgrades, unlocks and dresses characters.</summary>
[Routes("metagame.characterHandler")]
public interface ICharacters
{
    /// <summary>Buys one node of the upgrade tree.</summary>
    [Panics] Task<CharacterUpgradeAnswer> UpgradeCharacterLevel(CharacterUpgradeArgs args);

    /// <summary>Buys a level together with all upgrades that the character lacks on the level below.</summary>
    [Panics] Task<CharacterUpgradeAnswer> UpgradeCharacterAllLevel(CharacterUpgradeAllArgs args);

    /// <summary>Redistributes the points of weapons.</summary>
    [Panics, RefusesByCode] Task<DefaultAnswer> UpdateWeaponPoints(UpdateWeaponPointsArgs args);

    /// <summary>Unlocks a character with treats.</summary>
    [Panics, RefusesByCode] Task<DefaultAnswer> UnlockCharacter(DefaultArgs charId);

    [Panics, RefusesByCode] Task<DefaultAnswer> ChangeCharSkin(ChangeSkinArgs args);

    /// <summary>Removes the mark of a new character.</summary>
    [OffQueue, Panics] Task<DefaultAnswer> MarkCharNotNew(DefaultArgs charId);
}
