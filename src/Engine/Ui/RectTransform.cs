using System.Numerics;

namespace Engine.Ui;

/// <summary>Position and size of a canvas element, relative to the rectangle of its parent.</summary>
[Widget("Group")]
public sealed partial class RectTransform : Transform
{
    private static readonly Vector2 Middle = new(0.5f);

    private Vector2 _anchorMin = Middle;
    private Vector2 _anchorMax = Middle;
    private Vector2 _pivot = Middle;
    private Vector2 _anchoredPosition;
    private Vector2 _sizeDelta = new(100);
    private Vector2 _size = new(100);
    private Rect _shape = new(-50, -50, 100, 100);
    private bool _placing;

    /// <summary>The position of the lower left anchor in the parent, as a share of the parent's size.</summary>
    [Field]
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Set(ref _anchorMin, value);
    }

    /// <summary>The position of the upper right anchor in the parent, as a share of the parent's size.</summary>
    [Field]
    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Set(ref _anchorMax, value);
    }

    /// <summary>The point of the rectangle to which its position refers, as a share of its size.</summary>
    [Field]
    public Vector2 Pivot
    {
        get => _pivot;
        set => Set(ref _pivot, value);
    }

    /// <summary>Anchors and pivot together.</summary>
    [Field]
    public Anchor Anchor
    {
        get => new(_anchorMin, _anchorMax, _pivot);
        set
        {
            (_anchorMin, _anchorMax, _pivot) = (value.Min, value.Max, value.Pivot);
            // An element that starts to stretch over its parent has no insets at first.
            _sizeDelta *= Vector2.One - (value.Max - value.Min);
            Place();
        }
    }

    /// <summary>The size minus the distance between the anchors.</summary>
    [Field(Alias = "size")]
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Set(ref _sizeDelta, value);
    }

    /// <summary>The position of the pivot, relative to the same point between the anchors.</summary>
    [Field(Alias = "at")]
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => Set(ref _anchoredPosition, value);
    }

    /// <summary>The space between the anchors and the element's edges.</summary>
    [Field]
    public Padding Insets
    {
        get => new(OffsetMin.X, -OffsetMax.X, -OffsetMax.Y, OffsetMin.Y);
        set
        {
            OffsetMin = new Vector2(value.Left, value.Bottom);
            OffsetMax = new Vector2(-value.Right, -value.Top);
        }
    }

    /// <summary>The vector from the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set
        {
            var change = value - OffsetMin;
            _anchoredPosition += change * (Vector2.One - _pivot);
            _sizeDelta -= change;
            Place();
        }
    }

    /// <summary>The vector from the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            var change = value - OffsetMax;
            _anchoredPosition += change * _pivot;
            _sizeDelta += change;
            Place();
        }
    }

    public Vector2 Size => _size;

    /// <summary>The rectangle in local space, whose origin is the pivot.</summary>
    public Rect Rect => new(-_pivot * _size, _size);

    /// <summary>Increases whenever the size or the pivot changes.</summary>
    public int ShapeVersion { get; private set; }

    /// <summary>Creates an element below another one.</summary>
    public static RectTransform Create(string name, Transform? parent = null) =>
        new SceneObject(name, parent.Exists() ? parent.SceneObject : null).AddComponent<RectTransform>();

    /// <summary>Sets the size along one axis, independent of the anchors.</summary>
    public void SetSize(Axis axis, float size)
    {
        var delta = _sizeDelta;
        delta[(int)axis] = size - ParentSize[(int)axis] * (_anchorMax - _anchorMin)[(int)axis];
        SizeDelta = delta;
    }

    /// <summary>Sets both anchors of an axis to one value, with a position and a size.</summary>
    public void SetPlace(Axis axis, float anchor, float position, float size)
    {
        var index = (int)axis;
        if (_anchorMin[index] == anchor && _anchorMax[index] == anchor && _anchoredPosition[index] == position && _sizeDelta[index] == size)
            return;

        _anchorMin[index] = _anchorMax[index] = anchor;
        _anchoredPosition[index] = position;
        _sizeDelta[index] = size;
        Place();
    }

    /// <summary>Stretches the element over its parent, with the given insets.</summary>
    public void Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        _anchorMin = Vector2.Zero;
        _anchorMax = Vector2.One;
        _sizeDelta = new Vector2(-left - right, -bottom - top);
        _anchoredPosition = new Vector2(left, bottom) + _sizeDelta * _pivot;
        Place();
    }

    /// <summary>Writes the corners in world space: bottom left, top left, top right, bottom right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        var matrix = LocalToWorld;
        for (var i = 0; i < 4; i++)
            corners[i] = Vector3.Transform(corners[i], matrix);
    }

    /// <summary>Writes the corners in local space: bottom left, top left, top right, bottom right.</summary>
    public void GetLocalCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = new Vector3(rect.X, rect.Y, 0);
        corners[1] = new Vector3(rect.X, rect.Max.Y, 0);
        corners[2] = new Vector3(rect.Max, 0);
        corners[3] = new Vector3(rect.Max.X, rect.Y, 0);
    }

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        var other = (RectTransform)source;
        _anchorMin = other._anchorMin;
        _anchorMax = other._anchorMax;
        _pivot = other._pivot;
        _anchoredPosition = other._anchoredPosition;
        _sizeDelta = other._sizeDelta;
        Place();
    }

    private Vector2 ParentSize => Parent is RectTransform parent ? parent._size : Vector2.Zero;
    private Vector2 ParentPivot => Parent is RectTransform parent ? parent._pivot : Vector2.Zero;

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;

        field = value;
        Place();
    }

    /// <summary>Computes size and local position from the anchors and the parent.</summary>
    private void Place()
    {
        var parentSize = ParentSize;
        var size = Finite(parentSize * (_anchorMax - _anchorMin) + _sizeDelta);
        var reference = AnchorReference(parentSize);
        _placing = true;
        LocalPosition = new Vector3(Finite(reference + _anchoredPosition), LocalPosition.Z);
        _placing = false;

        var shape = new Rect(-_pivot * size, size);
        if (shape == _shape)
            return;

        _shape = shape;
        _size = size;
        ShapeVersion++;
        for (var i = 0; i < ChildCount; i++)
        {
            if (GetChild(i) is RectTransform child)
                child.Place();
        }

        TellShape();
    }

    private Vector2 AnchorReference(Vector2 parentSize) =>
        (_anchorMin + (_anchorMax - _anchorMin) * _pivot - ParentPivot) * parentSize;

    private protected override void OnMoved()
    {
        if (!_placing)
            _anchoredPosition = new Vector2(LocalPosition.X, LocalPosition.Y) - AnchorReference(ParentSize);
    }

    private protected override void OnParentChanged()
    {
        base.OnParentChanged();
        _canvas = null;
        if (SceneObject.Layer == 0)
            SceneObject.Layer = Canvas.UiLayer;

        Place();
        TellCanvas();
        LayoutSystem.Mark(this);
    }

    /// <summary>Limits a sum of sizes. Each size may be as large as a float allows, but a sum must not become infinite.</summary>
    private static Vector2 Finite(Vector2 value) =>
        Vector2.Clamp(value, new Vector2(float.MinValue), new Vector2(float.MaxValue));
}
