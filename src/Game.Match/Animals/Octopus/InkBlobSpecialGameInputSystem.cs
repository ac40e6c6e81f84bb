/*
 * Runs the shared special logic first, then passes skill and input to InkBlobController on the
 * server; without that controller, no ink is thrown.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the octopus's special on the server.</summary>
[Starts(SkillSubCategory.InkBlob)]
public sealed class InkBlobSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer && PlayerObject.GetComponent<InkBlobController>() is { } ink)
            ink.SkillExecute(Skill, Special);
    }
}
