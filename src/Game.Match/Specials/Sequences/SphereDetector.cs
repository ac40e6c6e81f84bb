/*
 * Replaces the sequencer's targets with what lies within Radius of the player, for later steps
 * such as DamageEnemyTargets.
 */
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Finds the objects around the player.</summary>
public sealed partial class SphereDetector : SkillAction
{
    public override bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick)
    {
        context.FindTargets(parameters.Get<float>(NetworkDataType.Radius));
        return true;
    }
}
