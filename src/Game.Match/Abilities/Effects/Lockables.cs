namespace Game.Match.Abilities;

/// <summary>What an ability can take out of a player's hands.</summary>
[Flags]
public enum Lockables
{
    None = 0,
    Inventory = 1,
    Movement = 2,
    AimRotation = 4,
    AimWeaponChange = 8,
}
