/*
 * Numbers the kinds for the wire, where one byte selects what GameInputReader builds. Both sides
 * must agree on the values: renumbering one would make a peer read the fields as another kind.
 */
namespace Game.Match.Input;

/// <summary>The kinds of inputs, as sent before each of them.</summary>
public enum InputType : byte
{
    None = 0,
    Aim = 1,
    AimHide = 2,
    Move = 3,
    Special = 4,
    SpecialUp = 5,
    Shoot = 6,
    Consumable = 7,
    Sticker = 8,
    Buffer = 9,
    LandingPosition = 10,
    CancelSkill = 11,
    LandingSticker = 12,
    AimShoot = 13,
    AimShootCancel = 14,
    AimDynamic = 15,
    AimHideDynamic = 16,
    Heal = 17,
    NotifyTeam = 18,
    AimGeneric = 19,
    AimHideGeneric = 20,
    MusicAura = 21,
    MedKitPurchase = 22,
    ConsumablePurchase = 23,
    TriggeredAbility = 24,
}
