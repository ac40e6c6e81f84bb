using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Creates a flat surface of any outline, with holes, for shapes that roads, ponds and discs cannot form.</summary>
public sealed partial class ShapeCreator : Behaviour
{
    [Field] private MeshRenderer? _meshFilter;
    [Field] private Shape[] _shapes = [];

    public void UpdateMeshDisplay()
    {
        if (_meshFilter.Exists())
            _meshFilter.Mesh = new CompositeShape(_shapes.Select(static shape => shape.Points)).GetMesh();
    }

    protected override void Awake() => UpdateMeshDisplay();

    /// <summary>An outline, with X and Z relative to the object.</summary>
    public sealed partial class Shape
    {
        [Field] public Vector2[] Points { get; private set; } = [];
    }
}
