/*
 * Turns the player towards the chosen direction on the server, then hands the skill and its input
 * to the player's MesmerizeController, if there is one.
 */
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the peacock's special on the server.</summary>
[Starts(SkillSubCategory.Mesmerize)]
public sealed class MesmerizeSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        // The base logic has already run by now, also where IsServer is false.
        if (!IsServer || !PlayerObject.Exists())
            return;

        PlayerObject.GetComponent<PlayerController>()!.AdjustOrientation(Special.MoveDir, force: false);
        if (PlayerObject.GetComponent<MesmerizeController>() is { } mesmerize)
            mesmerize.Execute(Skill, Special);
    }
}
