/*
 * Cancels the player's invisibility through the InvisibilityController, so a sequence can end what
 * BecameInvisible started before its duration has passed.
 */
using Game.Match.Animals;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Ends the player's invisibility.</summary>
public sealed partial class BecameVisible : SkillAction
{
    public override bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick)
    {
        if (context.PlayerController.GetComponent<InvisibilityController>() is not { } invisibility)
            return false;

        invisibility.CancelInvisibility();
        return true;
    }
}
