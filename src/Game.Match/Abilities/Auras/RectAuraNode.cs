using System.Numerics;
using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>An aura in the shape of a box.</summary>
public partial class RectAuraNode(bool hasLevels) : AuraNode(hasLevels)
{
    public RectAuraNode() : this(hasLevels: false)
    {
    }

    /// <summary>Half the size of the box, in world units.</summary>
    [Field] public InputDataPort<Vector3> Size { get; set; } = new();

    /// <summary>Direction of the box's Z axis.</summary>
    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    protected override int GetTargetsInArea(IAbilityInstance abilityInstance, Vector3 center, Span<Collider> found) =>
        Physics.OverlapBox(
            center,
            abilityInstance.GetData(Size),
            Rotation.Look(abilityInstance.GetData(Direction), Vector3.UnitY),
            found,
            abilityInstance.GetData(Layer).Bits);
}

public sealed partial class MultiLevelRectAuraNode() : RectAuraNode(hasLevels: true);
