/*
 * Switches the ring for grass to the flamingo's own sight type when the special starts and back to
 * none when it stops; an object without a GrassRingController is left alone.
 */
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Shows how far the flamingo sees into bushes while it dances.</summary>
[Shows<QuickImmunityController>]
public sealed class QuickImmunityRendererController : GameBehaviour, ISpecial
{
    void ISpecial.StartSpecial(SpecialProperties properties) => LookIntoBushes(VisibilityType.FlamingoSpecial);

    void ISpecial.StopSpecial(SpecialProperties properties) => LookIntoBushes(VisibilityType.None);

    private void LookIntoBushes(VisibilityType sight)
    {
        if (GetComponent<GrassRingController>() is { } ring)
            ring.AlwaysShown = sight;
    }
}
