/*
 * Turns received bytes back into input objects. The first overload takes the kind byte and passes
 * it to the second, whose switch calls the reading constructor of the matching class; that
 * constructor consumes the fields in the order in which they were written. A caller that has read
 * the kind already must use the second overload, or a byte of the fields would be taken for the
 * kind. None, Move and unknown numbers have no arm and end in a WireException.
 */
using Engine.Network;

namespace Game.Match.Input;

/// <summary>Reads inputs, each behind its kind.</summary>
public static class GameInputReader
{
    /// <summary>
    /// Arguments are evaluated from left to right, so the kind is consumed before the fields: a
    /// leading byte of 17 becomes Heal, and HealGameInput reads what follows.
    /// </summary>
    public static GameInput CreateInputFromReader(NetworkReader reader) => CreateInputFromReader((InputType)reader.ReadByte(), reader);

    /// <summary>Reads what follows a kind. Steps are values and read by whoever expects them.</summary>
    public static GameInput CreateInputFromReader(InputType type, NetworkReader reader) => type switch
    {
        InputType.Aim => new AimGameInput(reader),
        InputType.AimHide => new AimHideGameInput(reader),
        InputType.Special => new SpecialGameInput(reader),
        InputType.SpecialUp => new SpecialUpGameInput(reader),
        InputType.Shoot => new ShootGameInput(reader),
        InputType.Consumable => new ConsumableGameInput(reader),
        InputType.Sticker => new StickerGameInput(reader),
        InputType.Buffer => new BufferInput(reader),
        InputType.LandingPosition => new LandingPositionInput(reader),
        InputType.CancelSkill => new CancelSkillGameInput(reader),
        InputType.LandingSticker => new LandingStickerGameInput(reader),
        InputType.AimShoot => new AimShootGameInput(reader),
        InputType.AimShootCancel => new AimShootCancelGameInput(reader),
        InputType.AimDynamic => new AimDynamicGameInput(reader),
        InputType.AimHideDynamic => new AimHideDynamicGameInput(reader),
        InputType.Heal => new HealGameInput(reader),
        InputType.NotifyTeam => new NotifyTeamInput(reader),
        InputType.AimGeneric => new AimGenericGameInput(reader),
        InputType.AimHideGeneric => new AimHideGenericGameInput(reader),
        InputType.MusicAura => new MusicAuraSpecialGameInput(reader),
        InputType.MedKitPurchase => new MedKitPurchaseInput(reader),
        InputType.ConsumablePurchase => new ConsumablePurchaseInput(reader),
        InputType.TriggeredAbility => new TriggeredAbilityGameInput(reader),
        _ => throw new WireException($"There is no input of kind {type}."),
    };
}
