using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the bat's flight once the server has received the input.</summary>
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
