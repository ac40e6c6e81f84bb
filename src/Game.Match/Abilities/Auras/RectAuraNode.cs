using System.Numerics;
using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>Acts for some time on who is in a box.</summary>
public partial class RectAuraNode(bool hasLevels) : AuraNode(hasLevels)
{
    public RectAuraNode() : this(hasLevels: false)
    {
    }

    /// <summary>From the middle to the sides.</summary>
    [Field] public InputDataPort<Vector3> Size { get; set; } = new();

    /// <summary>Where the box's Z axis points.</summary>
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
