/*
 * Sets the player's grass ring to be always shown with the giraffe's visibility type, trying on
 * each update until the ring exists, then disables itself.
 */
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Animals;

/// <summary>Always shows how far the giraffe sees into bushes.</summary>
[Shows<WideRangeController>]
public sealed class WideRangeRendererController : GameBehaviour, IGameUpdateObserver
{
    public void UpdateLoop()
    {
        if (GetComponent<GrassRingController>() is not { } ring)
            return;

        ring.AlwaysShown = VisibilityType.GiraffeSpecial;
        Enabled = false;
    }
}
