/*
 * Turns a list of points into a strip of quads that faces the viewer, rebuilt on the processor at
 * every draw. Draw passes the view position to Build, which fills the renderer's own mesh, and
 * then adds that mesh to the draw list. Build and Bounds both read points through Place, which
 * yields world space and wraps the index for loops. Changed points, widths or colours therefore
 * need no notification; the next draw reads them afresh.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>Draws a ribbon through points, turned so that the camera sees its full width; the texture covers it once along its length.</summary>
public sealed partial class LineRenderer : Renderer
{
    [Field] private List<Vector3> _points = [];
    [Field] public Color StartColor { get; set; } = Color.White;
    [Field] public Color EndColor { get; set; } = Color.White;
    [Field] public float StartWidth { get; set; } = 0.1f;
    [Field] public float EndWidth { get; set; } = 0.1f;

    /// <summary>Whether the points are in world space instead of the object's local space.</summary>
    [Field] public bool UseWorldSpace { get; set; } = true;
    [Field] public bool Loop { get; set; }

    /// <summary>The width along the line from 0 to 1; replaces start and end width.</summary>
    [Field] public AnimationCurve? WidthCurve { get; set; }

    /// <summary>Factor on all widths.</summary>
    [Field] public float WidthMultiplier { get; set; } = 1;

    private readonly Mesh _mesh = new() { IsDynamic = true };

    public LineRenderer() => Shadows = ShadowCasting.Off;

    public IReadOnlyList<Vector3> Positions
    {
        get => _points;
        set => _points = [.. value];
    }

    public int PositionCount
    {
        get => _points.Count;
        // Growing the list leaves the added points with unspecified contents, so set them before
        // the next draw.
        set => CollectionsMarshal.SetCount(_points, value);
    }

    public override Bounds Bounds
    {
        get
        {
            // Place takes the index modulo the number of points and would divide by zero here.
            if (_points.Count == 0)
                return new Bounds(Transform.Position, default);

            var bounds = new Bounds(Place(0), default);
            for (var i = 1; i < _points.Count; i++)
                bounds = bounds.Encapsulate(Place(i));

            return bounds.Expand(WidestHalf());
        }
    }

    public Vector3 GetPosition(int index) => _points[index];
    public void SetPosition(int index, Vector3 position) => _points[index] = position;

    public void SetPositions(ReadOnlySpan<Vector3> positions)
    {
        PositionCount = positions.Length;
        positions.CopyTo(CollectionsMarshal.AsSpan(_points));
    }

    protected internal override void Draw(DrawList list)
    {
        if (_points.Count < 2 || !SharedMaterial.Exists() || list.IsShadowMap)
            return;

        Build(list.ViewPosition);
        // The vertices are already in world space, so the object's matrix must not be applied
        // again.
        list.Add(this, _mesh, 0, SharedMaterial, Matrix4x4.Identity, PropertyBlock);
    }

    protected override void OnDestroy()
    {
        _mesh.DestroyNow();
        base.OnDestroy();
    }

    private void Build(Vector3 eye)
    {
        // A loop repeats its first point at the end: 4 points give 5 places, hence 10 vertices and
        // 24 indices.
        var count = _points.Count + (Loop ? 1 : 0);
        var length = 0f;
        for (var i = 1; i < count; i++)
            length += Vector3.Distance(Place(i - 1), Place(i));

        _mesh.Resize(count * 2, (count - 1) * 6);
        var vertices = _mesh.Vertices;
        var indices = _mesh.Indices;
        var along = 0f;
        for (var i = 0; i < count; i++)
        {
            var point = Place(i);
            if (i > 0)
                along += Vector3.Distance(Place(i - 1), point);

            // If all points coincide the length is 0, and the division would give NaN.
            var t = length > 0 ? along / length : 0;
            // In a loop of 4 points, places 0 and 4 both use points 3 and 1 as neighbours, so the
            // ribbon's direction matches at the seam.
            var before = Place(i > 0 ? i - 1 : Loop ? count - 2 : 0);
            var after = Place(i < count - 1 ? i + 1 : Loop ? 1 : i);
            var side = Vector3.Cross(after - before, eye - point);
            // The cross product vanishes where the line runs straight at the eye or the neighbours
            // coincide; normalizing it would give NaN.
            side = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) : Vector3.UnitX;
            side *= WidthAt(t) / 2;
            var color = Color.Lerp(StartColor, EndColor, t);
            vertices[i * 2] = new MeshVertex(point + side, Vector3.UnitY, color, new Vector2(t, 1));
            vertices[i * 2 + 1] = new MeshVertex(point - side, Vector3.UnitY, color, new Vector2(t, 0));
            if (i == 0)
                continue;

            // Two triangles join this pair of vertices to the previous one; for i = 1 they are 0,
            // 2, 3 and 0, 3, 1.
            ReadOnlySpan<int> quad = [i * 2 - 2, i * 2, i * 2 + 1, i * 2 - 2, i * 2 + 1, i * 2 - 1];
            quad.CopyTo(indices[((i - 1) * 6)..]);
        }
    }

    /// <summary>
    /// The whole interpolation is the fallback of the curve: widths 0.1 and 0.3 give 0.2 halfway,
    /// before the multiplier.
    /// </summary>
    private float WidthAt(float along) => WidthMultiplier * (WidthCurve?.Evaluate(along) ?? StartWidth + (EndWidth - StartWidth) * along);

    private float WidestHalf()
    {
        if (WidthCurve is null)
            return MathF.Max(StartWidth, EndWidth) * WidthMultiplier / 2;

        var widest = 0f;
        foreach (var key in WidthCurve.Keys)
            widest = MathF.Max(widest, key.Value);

        return widest * WidthMultiplier / 2;
    }

    private Vector3 Place(int index)
    {
        var point = _points[index % _points.Count];
        return UseWorldSpace ? point : Transform.TransformPoint(point);
    }
}
