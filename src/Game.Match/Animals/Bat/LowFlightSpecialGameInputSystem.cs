using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Lets the bat take off, once the server has heard of it.</summary>
[Starts(SkillSubCategory.LowFlight)]
public sealed class LowFlightSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer && PlayerObject.GetComponent<LowFlightController>() is { } flight)
            flight.ServerExecute(Skill, this);
    }
}
