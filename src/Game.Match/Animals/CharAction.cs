/*
 * Names animation moments from menu idling to melee, with explicit values 0 to 19, so reordering
 * the members leaves numbers already stored or sent valid.
 */
namespace Game.Match.Animals;

/// <summary>Actions of an animal that can trigger a timeline.</summary>
public enum CharAction
{
    HomeIdle = 0,
    HomeReaction = 1,
    VictoryStart = 2,
    VictoryIdle = 3,
    DizzyStart = 4,
    DizzyEnd = 5,
    FirstWeapon = 6,
    SecondWeapon = 7,
    ThirdWeapon = 8,
    FirstWeaponPos = 9,
    SecondWeaponPos = 10,
    ThirdWeaponPos = 11,
    Shooting = 12,
    SpecialStart = 13,
    SpecialIdle = 14,
    SpecialEnd = 15,
    MeleeStart = 16,
    MeleeEnd = 17,
    Effect = 18,
    InGame = 19,
}
