/*
 * Starts invisibility through the player's InvisibilityController and finishes in the same frame,
 * so the sequence does not wait for it to end.
 */
using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Makes the player invisible for some ticks.</summary>
public sealed partial class BecameInvisible : SkillAction
{
    public override bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick)
    {
        // Without the component nothing happens, and SkillSequence, which ignores the result, goes
        // on.
        if (context.PlayerController.GetComponent<InvisibilityController>() is not { } invisibility)
            return false;

        // Time counts from the tick of this step, not from the start of the sequence.
        var properties = new InvisibilityProperties(
            GameCore.Tick,
            parameters.Get<short>(NetworkDataType.Duration),
            parameters.Get<short>(NetworkDataType.InvisibilitySpecialMinMillisecondsCooldown));
        invisibility.SetupInvisibility(properties, InvisibilityState.InvisibleFromActiveSkill);
        return true;
    }
}
