using Protos;

namespace Game.Account.Characters;

/// <summary>One of a character's three weapons.</summary>
public enum WeaponNumber
{
    Weapon1 = 0,
    Weapon2 = 1,
    Weapon3 = 2,
}

public static class WeaponNumberExtensions
{
    /// <summary>Parses "weapon2"; an unknown text means the first weapon.</summary>
    public static WeaponNumber GetWeaponNumber(string weapon) => weapon switch
    {
        "weapon2" => WeaponNumber.Weapon2,
        "weapon3" => WeaponNumber.Weapon3,
        _ => WeaponNumber.Weapon1,
    };

    /// <summary>The upgrades of one of the character's weapons.</summary>
    public static WeaponUpgrade GetWeapon(this CharacterUpgrade upgrade, WeaponNumber number) => number switch
    {
        WeaponNumber.Weapon1 => upgrade.Weapon1,
        WeaponNumber.Weapon2 => upgrade.Weapon2,
        WeaponNumber.Weapon3 => upgrade.Weapon3,
        _ => new WeaponUpgrade(),
    };
}
