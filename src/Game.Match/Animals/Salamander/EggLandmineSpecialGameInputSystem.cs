/*
 * Splits the special between the two sides: on the server, the logic step lays or upgrades a nest
 * through the player object's skill controller, while on clients the notify step only starts the
 * animation.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the salamander's special.</summary>
[Starts(SkillSubCategory.EggLandmineSpecial)]
public sealed class EggLandmineSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer && PlayerObject.GetComponent<EggLandmineSkillController>() is { } eggs)
            eggs.ServerExecute(Skill, this);
    }

    public override void ExecutePosNotify()
    {
        if (IsClient && PlayerObject.GetComponent<EggLandmineSkillController>() is { } eggs)
            eggs.ClientExecute(Skill, this);
    }
}
