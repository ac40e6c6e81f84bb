using Game.Match.Weapons;

namespace Game.Match.Inventory;

/// <summary>The skills of a volcano: lava bombs, three at a time.</summary>
[Reusable]
public sealed partial class LavaBombSpawnerInventoryController : GameInventoryController
{
    [Field(Alias = "lavaBombSkillBehaviour")] private BombSkillBehaviour _lavaBombSkillBehaviour = null!;

    protected override void AwakeCallback()
    {
        FirstWeaponBehaviour = _lavaBombSkillBehaviour;
        SecondWeaponBehaviour = _lavaBombSkillBehaviour;
        ThirdWeaponBehaviour = _lavaBombSkillBehaviour;
        base.AwakeCallback();
    }
}
