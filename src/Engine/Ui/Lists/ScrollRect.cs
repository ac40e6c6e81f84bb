using System.Numerics;

namespace Engine.Ui;

/// <summary>Lets a player drag content that is larger than its window.</summary>
[Widget]
public sealed partial class ScrollRect : UiBehaviour
{
    [Field] public partial RectTransform? Content { get; set; }
    [Field] private RectTransform? _viewport;
    [Field] public bool Horizontal { get; set; } = true;
    [Field] public bool Vertical { get; set; } = true;
    [Field] public ScrollMovement MovementType { get; set; } = ScrollMovement.Elastic;

    /// <summary>Seconds in which content returns from beyond its end.</summary>
    [Field] public float Elasticity { get; set; } = 0.1f;

    /// <summary>Whether content continues to move after it was released.</summary>
    [Field] public bool Inertia { get; set; } = true;

    /// <summary>The share of its speed that content keeps after a second.</summary>
    [Field] public float DecelerationRate { get; set; } = 0.135f;

    /// <summary>Canvas units per notch of the mouse wheel; by default about as far as in a browser.</summary>
    [Field] public float ScrollSensitivity { get; set; } = 100;
    [Field] public partial Scrollbar? HorizontalScrollbar { get; set; }
    [Field] public partial Scrollbar? VerticalScrollbar { get; set; }

    /// <summary>Raised with the normalised position whenever the content has moved.</summary>
    [Field] public ObjectEvent<Vector2> OnValueChanged { get; private set; } = new();

    /// <summary>The window through which the content is visible; the element's own rectangle unless set.</summary>
    public RectTransform Viewport
    {
        get => _viewport.Exists() ? _viewport : RectTransform;
        set => _viewport = value;
    }

    /// <summary>Canvas units per second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>The scroll position: (0, 0) is the lower left end of the content, (1, 1) the upper right.</summary>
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
