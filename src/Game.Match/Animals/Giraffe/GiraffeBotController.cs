using Game.Match.Bots;
using Game.Match.Input;
using Game.Match.Inventory;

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
        return IsStretched ? isNear : !isNear && Special.IsReady && (IsLoaded(InventorySlotType.FirstWeapon) || IsLoaded(InventorySlotType.SecondWeapon) || IsLoaded(InventorySlotType.ThirdWeapon));
    }

    protected override void UseSpecial()
    {
        if (IsStretched)
            Send(new CancelSkillGameInput(InventorySlotType.Special));
        else
            Special.Press(Special.ToTarget, ticksWithoutAim: 5);
    }

    private bool IsLoaded(InventorySlotType weapon) => Inventory.GetSkillInSlot(weapon) != null && Inventory.GetCooldownTimePercentLeft(weapon) <= 0;
}
