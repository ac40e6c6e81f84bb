using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Uses the elephant's trunk, which pulls or fires depending on its state.</summary>
[Starts(SkillSubCategory.AirPull)]
[Starts(SkillSubCategory.WaterGun)]
public sealed class WaterGunSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer && PlayerObject.GetComponent<WaterGunController>() is { } trunk)
            trunk.Execute(Special.MoveDir);
    }
}
