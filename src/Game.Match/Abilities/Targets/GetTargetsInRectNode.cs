using System.Numerics;
using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>Finds everything within a box that the ability may touch.</summary>
public sealed partial class GetTargetsInRectNode : GetTargetsInAreaNode
{
    [Field] public InputDataPort<Vector3> Size { get; set; } = new();

    /// <summary>Where the box's Z axis points.</summary>
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    protected override void FindCandidates(IAbilityInstance abilityInstance, Vector3 center, List<Collider> found) =>
        Physics.OverlapBox(
            center,
            abilityInstance.GetData(Size) / 2,
            Rotation.Look(abilityInstance.GetData(Direction), Vector3.UnitY),
            found,
            abilityInstance.GetData(Layer).Bits);
}
