using System.Numerics;

namespace Engine.Ui;

/// <summary>Lets a player drag content that is larger than its window.</summary>
[Widget]
public sealed partial class ScrollRect : UiBehaviour
{
    [Field] private RectTransform? _content;
    [Field] private RectTransform? _viewport;
    [Field] private bool _horizontal = true;
    [Field] private bool _vertical = true;
    [Field] private ScrollMovement _movementType = ScrollMovement.Elastic;
    [Field] private float _elasticity = 0.1f;
    [Field] private bool _inertia = true;
    [Field] private float _decelerationRate = 0.135f;
    [Field] private float _scrollSensitivity = 60;
    [Field] private Scrollbar? _horizontalScrollbar;
    [Field] private Scrollbar? _verticalScrollbar;
    [Field] private ObjectEvent<Vector2> _onValueChanged = new();

    public RectTransform? Content
    {
        get => _content.Exists() ? _content : null;
        set => _content = value;
    }

    /// <summary>The window on the content; the own rectangle unless set.</summary>
    public RectTransform Viewport
    {
        get => _viewport.Exists() ? _viewport : RectTransform;
        set => _viewport = value;
    }

    public bool Horizontal
    {
        get => _horizontal;
        set => _horizontal = value;
    }

    public bool Vertical
    {
        get => _vertical;
        set => _vertical = value;
    }

    public ScrollMovement MovementType
    {
        get => _movementType;
        set => _movementType = value;
    }

    /// <summary>Seconds that content takes to come back from beyond its end.</summary>
    public float Elasticity
    {
        get => _elasticity;
        set => _elasticity = value;
    }

    /// <summary>Content moves on after it was let go.</summary>
    public bool Inertia
    {
        get => _inertia;
        set => _inertia = value;
    }

    /// <summary>The part of its speed that content still has after a second.</summary>
    public float DecelerationRate
    {
        get => _decelerationRate;
        set => _decelerationRate = value;
    }

    /// <summary>Units for each notch of a mouse wheel.</summary>
    public float ScrollSensitivity
    {
        get => _scrollSensitivity;
        set => _scrollSensitivity = value;
    }

    public Scrollbar? HorizontalScrollbar
    {
        get => _horizontalScrollbar.Exists() ? _horizontalScrollbar : null;
        set => _horizontalScrollbar = value;
    }

    public Scrollbar? VerticalScrollbar
    {
        get => _verticalScrollbar.Exists() ? _verticalScrollbar : null;
        set => _verticalScrollbar = value;
    }

    /// <summary>Raised with the normalized position whenever the content moved.</summary>
    public ObjectEvent<Vector2> OnValueChanged => _onValueChanged;

    /// <summary>Units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>The view's place on the content: (0, 0) at the lower left, (1, 1) at the upper right.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(HorizontalNormalizedPosition, VerticalNormalizedPosition);
        set => (HorizontalNormalizedPosition, VerticalNormalizedPosition) = (value.X, value.Y);
    }

    public float HorizontalNormalizedPosition
    {
        get => PositionAlong(Axis.Horizontal);
        set => MoveTo(Axis.Horizontal, value);
    }

    public float VerticalNormalizedPosition
    {
        get => PositionAlong(Axis.Vertical);
        set => MoveTo(Axis.Vertical, value);
    }

    public void StopMovement() => Velocity = Vector2.Zero;
}
