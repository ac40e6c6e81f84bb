using Game.Match.Bots;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the giraffe. It shoots from afar with its special, until enemies come too close.</summary>
[Plays(CharacterEnum.Giraffe)]
public sealed partial class GiraffeBotController : PlayerBotController
{
    /// <summary>Distance below which the bot ends the special to be able to run, in world units.</summary>
    private const float FleeDistance = 10;

    private bool IsStretched => GetComponent<WideRangeController>() is { IsSpecialActive: true };

    public override float GetPlayerViewRadius() => 30;

    protected override bool CheckUseSpecial()
    {
        if (!Memory.Target.Exists())
            return false;

        var isNear = Special.IsTargetWithin(FleeDistance);

        // A stretched giraffe cannot walk, so it must not start in the fire.
        return IsStretched ? isNear || Special.IsNeeded : !isNear && !Special.IsNeeded && IsOnSafeArea() && Special.IsReady && (Reaches(InventorySlotType.FirstWeapon) || Reaches(InventorySlotType.SecondWeapon) || Reaches(InventorySlotType.ThirdWeapon));
    }

    protected override void UseSpecial()
    {
        if (IsStretched)
            Send(new CancelSkillGameInput(InventorySlotType.Special));
        else
            Special.Press(Special.ToTarget, ticksWithoutAim: 5);
    }

    /// <summary>True if the weapon is loaded and reaches the target with the special.</summary>
    private bool Reaches(InventorySlotType slot) =>
        Inventory.GetSkillInSlot(slot) is { } weapon && Inventory.GetCooldownTimePercentLeft(slot) <= 0
        && Special.IsTargetWithin(Combat.RangeOf(weapon) + Special.Get<short>(NetworkDataType.Range));
}
