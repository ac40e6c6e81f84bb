using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Lays a flat surface of any outline, with holes, for what no road, pond or disc can show.</summary>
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

    /// <summary>An outline around the object, X and Z.</summary>
    public sealed partial class Shape
    {
        [Field] public Vector2[] Points { get; private set; } = [];
    }
}
