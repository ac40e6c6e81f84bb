using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Lets the eagle take off; its player's own program does so ahead of the server.</summary>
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
