using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>Draws a ribbon through points that always shows its width to the camera; the texture runs along it once.</summary>
public sealed partial class LineRenderer : Renderer
{
    [Field] private List<Vector3> _points = [];
    [Field] private Color _startColor = Color.White;
    [Field] private Color _endColor = Color.White;
    [Field] private float _startWidth = 0.1f;
    [Field] private float _endWidth = 0.1f;
    [Field] private bool _useWorldSpace = true;
    [Field] private bool _loop;
    [Field] private AnimationCurve? _widthCurve;
    [Field] private float _widthMultiplier = 1;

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
        set => CollectionsMarshal.SetCount(_points, value);
    }

    public Color StartColor
    {
        get => _startColor;
        set => _startColor = value;
    }

    public Color EndColor
    {
        get => _endColor;
        set => _endColor = value;
    }

    public float StartWidth
    {
        get => _startWidth;
        set => _startWidth = value;
    }

    public float EndWidth
    {
        get => _endWidth;
        set => _endWidth = value;
    }

    /// <summary>The width at 0 to 1 along the line, in place of start and end width.</summary>
    public AnimationCurve? WidthCurve
    {
        get => _widthCurve;
        set => _widthCurve = value;
    }

    /// <summary>What all widths are multiplied by.</summary>
    public float WidthMultiplier
    {
        get => _widthMultiplier;
        set => _widthMultiplier = value;
    }

    /// <summary>Whether the points are places in the world or in the object's own space.</summary>
    public bool UseWorldSpace
    {
        get => _useWorldSpace;
        set => _useWorldSpace = value;
    }

    public bool Loop
    {
        get => _loop;
        set => _loop = value;
    }

    public override Bounds Bounds
    {
        get
        {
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
        list.Add(this, _mesh, 0, SharedMaterial, Matrix4x4.Identity, PropertyBlock);
    }

    protected override void OnDestroy()
    {
        _mesh.DestroyNow();
        base.OnDestroy();
    }

    private void Build(Vector3 eye)
    {
        var count = _points.Count + (_loop ? 1 : 0);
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

            var t = length > 0 ? along / length : 0;
            var before = Place(i > 0 ? i - 1 : _loop ? count - 2 : 0);
            var after = Place(i < count - 1 ? i + 1 : _loop ? 1 : i);
            var side = Vector3.Cross(after - before, eye - point);
            side = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) : Vector3.UnitX;
            side *= WidthAt(t) / 2;
            var color = Color.Lerp(_startColor, _endColor, t);
            vertices[i * 2] = new MeshVertex(point + side, Vector3.UnitY, color, new Vector2(t, 1));
            vertices[i * 2 + 1] = new MeshVertex(point - side, Vector3.UnitY, color, new Vector2(t, 0));
            if (i == 0)
                continue;

            ReadOnlySpan<int> quad = [i * 2 - 2, i * 2, i * 2 + 1, i * 2 - 2, i * 2 + 1, i * 2 - 1];
            quad.CopyTo(indices[((i - 1) * 6)..]);
        }
    }

    private float WidthAt(float along) => _widthMultiplier * (_widthCurve?.Evaluate(along) ?? _startWidth + (_endWidth - _startWidth) * along);

    private float WidestHalf()
    {
        if (_widthCurve is null)
            return MathF.Max(_startWidth, _endWidth) * _widthMultiplier / 2;

        var widest = 0f;
        foreach (var key in _widthCurve.Keys)
            widest = MathF.Max(widest, key.Value);

        return widest * _widthMultiplier / 2;
    }

    private Vector3 Place(int index)
    {
        var point = _points[index % _points.Count];
        return _useWorldSpace ? point : Transform.TransformPoint(point);
    }
}
