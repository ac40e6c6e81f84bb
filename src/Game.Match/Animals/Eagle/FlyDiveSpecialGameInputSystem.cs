using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the eagle's flight. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.FlyDive)]
public sealed class FlyDiveSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (PlayerObject.GetComponent<FlyDiveController>() is { } dive)
            dive.Play(Special.InputTick);
    }
}
