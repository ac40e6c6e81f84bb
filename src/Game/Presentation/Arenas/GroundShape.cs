using System.Numerics;
using Engine;
using Engine.Rendering;
using Game.Foundation;

namespace Game.Presentation.Arenas;

/// <summary>A band or spot of the arena's floor: a path, a pond, the ground of a thicket.</summary>
public sealed partial class GroundShape : Component
{
    [Field] private GroundLayer _kind;

    /// <summary>X and Z in the object's own space, and the radius there.</summary>
    [Field] private Vector3[] _points = [];

    public GroundLayer Kind => _kind;

    /// <summary>The points in the world.</summary>
    public Vector3[] Points
    {
        get
        {
            var size = Transform.LossyScale.X;
            return [.. _points.Select(point => new Vector3(Transform.TransformPoint(new Vector3(point.X, 0, point.Y)).ToVector2(), point.Z * size))];
        }
    }
}
