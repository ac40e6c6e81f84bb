using Game.Match.Bots;
using Game.Match.Inventory;

namespace Game.Match.Animals;

/// <summary>Plays the giraffe, who sees its targets from afar and stretches its neck to shoot at them.</summary>
[Plays(CharacterEnum.Giraffe)]
public sealed partial class GiraffeBotController : PlayerBotController
{
    public override float GetPlayerViewRadius() => 30;

    protected override bool CheckUseSpecial() =>
        Memory.Target.Exists() && Special.IsReady && (IsLoaded(InventorySlotType.FirstWeapon) || IsLoaded(InventorySlotType.SecondWeapon) || IsLoaded(InventorySlotType.ThirdWeapon));

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 5);

    private bool IsLoaded(InventorySlotType weapon) => Inventory.GetSkillInSlot(weapon) != null && Inventory.GetCooldownTimePercentLeft(weapon) <= 0;
}
