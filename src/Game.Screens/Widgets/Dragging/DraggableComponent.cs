/*
 * Moves an element with the pointer, lets it glide on after release, and can pass pointer events
 * on to another object. Each drag event goes through Push and UpdateVelocityAndMove to Move, which
 * shifts the element and checks it against the area. OnEndDrag turns the collected moves into a
 * starting velocity, and Update then moves the element until the time is up. Dragging and gliding
 * share one velocity field, and Rest clears the state of both. DragAndPointerCrosser holds no drag
 * state and only forwards events to its listener.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Lets players drag an element. After a drag it glides on, and bounces off the edges of its area.</summary>
public sealed partial class DraggableComponent : UiBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler, IFloating
{
    [Dependency] private static partial Screen Screen { get; }

    private const float MinSmoothTime = 0.1f;
    private const float MaxSmoothTime = 0.4f;

    /// <summary>Velocities are measured in design units per frame, at 60 frames a second.</summary>
    private const float MaxInertialVelocity = 150;

    /// <summary>
    /// Speed away from an edge after a hit, in design units per frame: 12 is 720 units a second.
    /// </summary>
    private const float BounceSpeed = 12;
    private const float FramesPerSecond = 60;

    private readonly SpinQueue _moves = new();
    private Vector2 _velocity;
    private Vector2 _boundaryNormal;
    private float _smoothTime;
    private float _timeInertial;

    /// <summary>The element that moves; null for this one.</summary>
    [Field] public RectTransform? Target { get; private set; }

    /// <summary>The area that the element stays in; null for no limits.</summary>
    [Field] public RectTransform? World { get; private set; }

    [Field] public ObjectEvent OnStartDragging { get; private set; } = new();

    public bool Dragging { get; private set; }

    /// <summary>Whether the element is gliding on after a drag.</summary>
    public bool ShouldDoInertialMovement { get; private set; }

    public void Setup(RectTransform target, RectTransform? world) => (Target, World) = (target, world);

    public void OnBeginDrag(PointerEvent pointer)
    {
        // Stops a glide that is still under way. It has to come before the next line, because Rest
        // also clears Dragging.
        Rest();
        Dragging = true;
        OnStartDragging.Invoke();
    }

    public void OnDrag(PointerEvent pointer)
    {
        _moves.Add(pointer.Delta);
        Push(pointer.Delta);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        // Dividing by the screen scale and by 60 gives design units per frame, the unit that
        // Update works with.
        _velocity = _moves.TakeSpeed() / (ScreenScale.Of(Screen) * FramesPerSecond);
        // Faster releases glide longer: a speed of 75 is half the maximum and gives 0.25 seconds,
        // and 150 or more gives 0.4.
        _smoothTime = float.Lerp(MinSmoothTime, MaxSmoothTime, MathF.Min(_velocity.Length() / MaxInertialVelocity, 1));
        (Dragging, ShouldDoInertialMovement, _timeInertial) = (false, true, 0);
    }

    /// <summary>Moves the element by a distance in pixels.</summary>
    [Handler] public void Push(Vector2 way) => UpdateVelocityAndMove(way / ScreenScale.Of(Screen));

    /// <summary>Moves the element by a distance in design units. Returns false if it would leave its area.</summary>
    public bool UpdateVelocityAndMove(Vector2 velocity)
    {
        // Called during a glide, this also replaces the velocity with which the glide goes on.
        _velocity = velocity;
        return Move(velocity);
    }

    protected override void Update()
    {
        if (!ShouldDoInertialMovement)
            return;

        if (_timeInertial >= _smoothTime)
        {
            Rest();
            return;
        }

        // The last step is cut to the time that remains, so a long frame cannot carry the glide
        // past its end.
        var passed = MathF.Min(Runtime.Current.Time.UnscaledDelta, _smoothTime - _timeInertial);
        var speed = _velocity.Length();
        if (speed > MaxInertialVelocity)
            _velocity *= MaxInertialVelocity / speed;

        var frames = passed * FramesPerSecond;
        // The damping grows with the time spent gliding and does not depend on the frame rate. At
        // 0.2 seconds, a step of one frame keeps 0.8 of the velocity, and a step of two keeps
        // 0.64.
        _velocity *= MathF.Pow(1 - Math.Clamp(_timeInertial, 0, 1), frames);
        if (!Move(_velocity * frames))
            _velocity = _boundaryNormal * BounceSpeed;

        _timeInertial += passed;
    }

    protected override void OnDisable() => Rest();

    private void Rest()
    {
        (_velocity, _boundaryNormal) = (Vector2.Zero, Vector2.Zero);
        (Dragging, ShouldDoInertialMovement, _timeInertial) = (false, false, 0);
    }

    private bool Move(Vector2 way)
    {
        var target = Target.Exists() ? Target : RectTransform;
        target.AnchoredPosition += way;
        if (!World.Exists())
            return true;

        Span<Vector3> world = stackalloc Vector3[4];
        Span<Vector3> own = stackalloc Vector3[4];
        World.GetWorldCorners(world);
        target.GetWorldCorners(own);
        // Points inwards from the edges that are touched: (1, 0) at the left one, (-1, -1) in the
        // top right corner. If the element spans the area on an axis, both sides cancel out to 0.
        _boundaryNormal = new Vector2(
            (own[0].X <= world[0].X ? 1 : 0) - (own[2].X >= world[2].X ? 1 : 0),
            (own[0].Y <= world[0].Y ? 1 : 0) - (own[2].Y >= world[2].Y ? 1 : 0));
        // Merely touching an edge counts as outside, which matches the comparisons for the normal.
        var isInside = own[0].X > world[0].X && own[2].X < world[2].X && own[0].Y > world[0].Y && own[2].Y < world[2].Y;
        if (!isInside)
            target.Position = Vector3.Clamp(target.Position, world[0] with { Z = target.Position.Z }, world[2] with { Z = target.Position.Z });

        return isInside;
    }
}

/// <summary>Passes drags and presses on to another object.</summary>
public sealed partial class DragAndPointerCrosser : UiBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler, IPointerDownHandler, IPointerUpHandler
{
    [Field] private SceneObject? _inputListener;

    public void Setup(SceneObject listener) => _inputListener = listener;

    /// <summary>
    /// The type argument selects the handler interface to call on the listener. The event travels
    /// as an argument, so the static lambda captures nothing.
    /// </summary>
    public void OnBeginDrag(PointerEvent pointer) => EventCalls.Send<IBeginDragHandler, PointerEvent>(_inputListener, pointer, static (other, passed) => other.OnBeginDrag(passed));
    public void OnDrag(PointerEvent pointer) => EventCalls.Send<IDragHandler, PointerEvent>(_inputListener, pointer, static (other, passed) => other.OnDrag(passed));
    public void OnEndDrag(PointerEvent pointer) => EventCalls.Send<IEndDragHandler, PointerEvent>(_inputListener, pointer, static (other, passed) => other.OnEndDrag(passed));
    public void OnPointerDown(PointerEvent pointer) => EventCalls.Send<IPointerDownHandler, PointerEvent>(_inputListener, pointer, static (other, passed) => other.OnPointerDown(passed));
    public void OnPointerUp(PointerEvent pointer) => EventCalls.Send<IPointerUpHandler, PointerEvent>(_inputListener, pointer, static (other, passed) => other.OnPointerUp(passed));
}
