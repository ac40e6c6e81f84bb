using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>An on-screen stick. It converts the position of one finger into a direction with a length from 0 to 1.</summary>
public abstract partial class Joystick : UiBehaviour, IPointerDownHandler, IPossibleDragHandler, IDragHandler, IPointerUpHandler
{
    [Dependency] private partial Screen Screen { get; }

    /// <summary>Square of the distance, in pixels, beyond which a press becomes a drag.</summary>
    private const float DragEnableDistanceSqr = 400;

    private const float ShortestVector = 1e-5f;
    private const float PointerDistance = 0.4f;

    [Field] public RectTransform Background { get; private set; } = null!;
    [Field] public RectTransform Handle { get; private set; } = null!;
    [Field] protected RectTransform? Pointer { get; private set; }
    [Field] private float _handleLimit = 1;
    [Field] private bool _alwaysVisibles = true;

    private Vector2 _backgroundStart;
    private float? _ownScale;

    /// <summary>The finger that controls the stick. A second touch is ignored, because it may come from the palm of the hand.</summary>
    private PointerEvent? _finger;
    private PointerEvent? _otherFinger;

    public event Action? OnPointerDownCallback;
    public event Action? OnPointerUpCallback;
    public event Action? OnPointerDragCallback;

    public float Horizontal => Direction.X;
    public float Vertical => Direction.Y;

    public Vector2 Direction { get; protected set; }

    public Vector2 DirectionNormalized => Normalize(Direction);

    public bool IsDragging { get; protected set; }

    public bool IsPointerDown { get; private set; }

    protected Vector2 InitialTouchPosition { get; private set; }

    /// <summary>Distance from the first position, in design units, within which a release cancels the aim; 0 for sticks that cannot cancel.</summary>
    protected virtual float CancelRadius => 0;

    /// <summary>Screen pixels for each unit of the stick's own rectangle.</summary>
    protected float ParentScale
    {
        get => _ownScale ?? ScreenScale.Of(Screen);
        set => _ownScale = value;
    }

    protected float JoystickRadius { get; private set; } = 1;

    /// <summary>The largest distance of the knob from the middle.</summary>
    protected float Limit => JoystickRadius * _handleLimit;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (IsPointerDown && _finger is { IsDown: true })
        {
            _otherFinger = pointer;
            return;
        }

        (_finger, _otherFinger) = (pointer, null);
        IsPointerDown = true;
        Background.SceneObject.SetActive(true);
        InitialTouchPosition = pointer.Position;
        OnPointerDownCallback?.Invoke();
        OnToucheBegan(pointer.Position);
    }

    /// <summary>Switches off the threshold for drags, so that the stick reacts to the smallest movement.</summary>
    public void OnPossibleDrag(PointerEvent pointer) => pointer.UsesDragThreshold = false;

    public void OnDrag(PointerEvent pointer)
    {
        if (IsPointerDown && pointer != _finger)
            return;

        OnToucheMoved(pointer.Position);
        OnPointerDragCallback?.Invoke();
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer == _otherFinger)
            _otherFinger = null;

        if (IsPointerDown && pointer != _finger)
            return;

        var next = _otherFinger;
        if (IsPointerDown && !pointer.IsCanceled)
            OnToucheEnded(pointer.Position);

        ResetJoystick();
        PointerUp();

        // Continues with the second finger, for a player who changes thumbs, or from a finger to a key.
        if (next != null && this is IRestingFingerHandler { TakesRestingFingers: true })
            OnPointerDown(next);
    }

    /// <summary>Releases the stick without raising a click or a drag.</summary>
    public void ForceSetPointerUp()
    {
        PointerUp();
        ResetJoystick();
    }

    public virtual void ResetJoystick()
    {
        LetGo();
        Background.SceneObject.SetActive(_alwaysVisibles);
    }

    protected override void Awake()
    {
        _backgroundStart = Background.AnchoredPosition;
        JoystickRadius = Background.Rect.Width * 0.5f;
        if (!_alwaysVisibles)
            Background.SceneObject.SetActive(false);
    }

    /// <summary>Releases a stick that is hidden, because it would not receive the end of the touch.</summary>
    protected override void OnDisable()
    {
        if (IsPointerDown)
            ForceSetPointerUp();
    }

    /// <param name="offset">The distance of the finger from its first position, in pixels.</param>
    public bool IsPositionInsideCancelButton(Vector2 offset) => (offset / ParentScale).Length() < CancelRadius;

    protected abstract void OnToucheBegan(Vector2 eventPosition);
    protected abstract void OnToucheMoved(Vector2 eventPosition);
    protected abstract void OnToucheEnded(Vector2 eventPosition);

    /// <param name="eventPosition">The distance of the finger from its first position, in pixels.</param>
    protected virtual void UpdateHandlePosition(Vector2 eventPosition)
    {
        var relative = PlaceHandle(eventPosition);
        UpdateClickState(eventPosition);
        AdjustPointer(relative);
    }

    /// <summary>Rotates the arrow to a direction. It is visible only while the knob is away from the middle.</summary>
    protected virtual void AdjustPointer(Vector2 direction)
    {
        if (!Pointer.Exists())
            return;

        Pointer.LocalEulerAngles = new Vector3(0, 0, MathF.Atan2(-direction.X, direction.Y) * (180 / MathF.PI));
        Pointer.SceneObject.SetActive(Handle.AnchoredPosition.Length() > PointerDistance);
    }

    /// <summary>Sets the direction and the knob from a position in pixels. Returns the position relative to the stick's base.</summary>
    protected Vector2 PlaceHandle(Vector2 place)
    {
        var relative = place / ParentScale - Background.AnchoredPosition;
        Direction = relative.LengthSquared() > Limit * Limit ? Normalize(relative) : relative / Limit;
        Handle.AnchoredPosition = Direction * Limit;
        return relative;
    }

    /// <summary>
    /// Begins a drag outside of the area that cancels it. Thumbs slide while they tap; on sharp screens, the pixels would suffice for a drag,
    /// and the tap would do nothing.
    /// </summary>
    protected void UpdateClickState(Vector2 offset) => IsDragging |= offset.LengthSquared() > DragEnableDistanceSqr && !IsPositionInsideCancelButton(offset);

    protected void LetGo()
    {
        IsPointerDown = IsDragging = false;
        _otherFinger = null;
        Direction = Vector2.Zero;
        Handle.AnchoredPosition = Vector2.Zero;
        HidePointer();
    }

    protected void HidePointer()
    {
        if (Pointer.Exists())
            Pointer.SceneObject.SetActive(false);
    }

    protected static Vector2 Normalize(Vector2 vector) => vector.Length() <= ShortestVector ? Vector2.Zero : Vector2.Normalize(vector);

    /// <summary>Returns to the resting state, after the finger has left or the stick was released by code.</summary>
    protected virtual void PointerUp()
    {
        Background.AnchoredPosition = _backgroundStart;
        Handle.AnchoredPosition = Vector2.Zero;
        HidePointer();
        OnPointerUpCallback?.Invoke();
    }
}
