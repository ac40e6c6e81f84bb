/*
 * Runs the special that deploys the turret: PreExecute locks the inventory for a few ticks,
 * ExecuteLogic places the turret on the server, and ExecutePosNotify shows the special.
 */
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Places the bee's turret.</summary>
[Starts(SkillSubCategory.BeeTurretProjectile)]
public sealed class HoneycombTurretSpecialGameInputSystem : SpecialGameInputSystem
{
    private const int TicksOfDeployment = 4;

    public override void PreExecute()
    {
        base.PreExecute();
        Inventory.LockInventory(LockOrigin.CrateDropSpecial, TicksOfDeployment, int.MaxValue);
    }

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        // Range is only the upper limit of the distance, since Deploy stops at the first obstacle.
        if (IsServer && PlayerObject.GetComponent<HoneycombTurretSpawnController>() is { } bee)
            bee.Deploy(Direction, Data.Get<float>(NetworkDataType.Range));
    }

    public override void ExecutePosNotify() =>
        ShowSpecial(new SpecialProperties(nameof(SkillSubCategory.BeeTurretProjectile)) { MoveDir = Special.MoveDir });
}
