/*
 * Passes the radius attribute to the wearer's VisibilityController once, when the item starts on
 * the server; the wearer must have that component.
 */
using Game.Match.Visibility;

namespace Game.Match.Items;

/// <summary>Lets its wearer see farther in bushes.</summary>
[ItemAttr(Radius)]
public sealed partial class ItemBushRadiusIncrementController : BaseItemController
{
    private const string Radius = "view_bush_radius";

    protected override void StartServerCallback() => GetComponent<VisibilityController>()!.IncrementGrassVisibilityPercentage(Get(Radius));
}
