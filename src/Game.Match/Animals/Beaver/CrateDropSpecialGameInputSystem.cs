using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Makes the beaver drop a log.</summary>
[Starts(SkillSubCategory.CrateDrop)]
public sealed class CrateDropSpecialGameInputSystem : SpecialGameInputSystem
{
    private const int TicksOfDrop = 4;

    public override void PreExecute()
    {
        base.PreExecute();
        Inventory.LockInventory(LockOrigin.CrateDropSpecial, TicksOfDrop, int.MaxValue);
    }

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        TurnToAim();
        if (IsServer && PlayerObject.GetComponent<CrateDropController>() is { } drop)
            drop.ServerExecute(Skill, this);
    }

    public override void ExecutePosNotify()
    {
        TurnToAim();
        if (IsClient && PlayerObject.GetComponent<CrateDropController>() is { } drop)
            drop.ClientExecute(Skill, this);
    }
}
