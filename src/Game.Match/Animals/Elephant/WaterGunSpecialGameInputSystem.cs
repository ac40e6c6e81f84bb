using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Lets the elephant use its trunk for what that is good for now.</summary>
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
