/*
 * Sets the wearer's inertia multiplier on the server to what the friction attribute leaves over:
 * 0.3 gives 0.7, and 1 or more gives 0.
 */
using Game.Match.Movement;

namespace Game.Match.Items;

/// <summary>Lets its wearer slide less on ice.</summary>
[ItemAttr(Friction)]
public sealed partial class ItemIceFrictionController : BaseItemController
{
    private const string Friction = "ice_friction";

    protected override void StartServerCallback()
    {
        if (GetComponent<InertiaController>() is { } inertia)
            inertia.SetInertiaPercentage(1 - Math.Clamp(Get(Friction), 0, 1));
    }
}
