/*
 * Supplies the box query for an area target search: the physics world adds the colliders that
 * overlap the box to the list it is given.
 */
using System.Numerics;
using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>Finds all allowed targets within a box.</summary>
public sealed partial class GetTargetsInRectNode : GetTargetsInAreaNode
{
    [Field] public InputDataPort<Vector3> Size { get; set; } = new();

    /// <summary>Direction of the box's Z axis.</summary>
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    /// <summary>
    /// Size holds whole edge lengths and is halved into half extents, so (4, 2, 6) reaches 2, 1 and
    /// 3 units from the center.
    /// </summary>
    protected override void FindCandidates(IAbilityInstance abilityInstance, Vector3 center, List<Collider> found) =>
        Physics.OverlapBox(
            center,
            abilityInstance.GetData(Size) / 2,
            Rotation.Look(abilityInstance.GetData(Direction), Vector3.UnitY),
            found,
            abilityInstance.GetData(Layer).Bits);
}
