using System.Numerics;
using Engine.Input;

namespace Game.Screens.Hud;

/// <summary>The stick of a weapon, a special or an item: a tap uses it, a drag aims first, and back in the middle it is cancelled.</summary>
public sealed partial class WeaponJoystick : Joystick
{
    [Dependency] private partial InputState Input { get; }

    /// <summary>Seconds after which a still finger aims as well.</summary>
    private const float HoldSeconds = 0.5f;

    private const float CancelRadius = 25;

    [Field] private bool _timerEnabledJoystick;

    private Vector2 _currentEventPosition;
    private bool _alreadyCancelling = true;
    private bool _timerEnabled;
    private float _timer;

    /// <summary>Raised when a finger leaves that aimed: in which direction, and whether it came back to cancel.</summary>
    public event Action<Vector2, bool>? OnDragRelease;

    public event Action? OnClick;

    /// <summary>The aim is back in the middle, where letting go does not shoot; a gamepad lets its player feel when it comes there.</summary>
    public bool IsCancelling()
    {
        if (!IsDragging || !IsPositionInsideCancelButton(_currentEventPosition))
            return _alreadyCancelling = false;

        if (!_alreadyCancelling)
            Input.Pulse();

        return _alreadyCancelling = true;
    }

    /// <param name="offset">How far the finger is from where it landed, in pixels.</param>
    public bool IsPositionInsideCancelButton(Vector2 offset) => (offset / ParentScale).Length() < CancelRadius;

    protected override void Update()
    {
        if (!_timerEnabled)
            return;

        _timer += Runtime.Current.Time.Delta;
        if (_timer <= HoldSeconds)
            return;

        IsDragging = true;
        StopTimer();
    }

    protected override void OnToucheBegan(Vector2 eventPosition)
    {
        _alreadyCancelling = true;
        _timerEnabled = _timerEnabledJoystick;
        OnToucheMoved(eventPosition);
    }

    protected override void OnToucheMoved(Vector2 eventPosition)
    {
        _currentEventPosition = eventPosition - InitialTouchPosition;
        UpdateHandlePosition(_currentEventPosition);
    }

    protected override void AdjustPointer(Vector2 direction)
    {
        if (IsCancelling())
            HidePointer();
        else
            base.AdjustPointer(direction);
    }

    protected override void OnToucheEnded(Vector2 eventPosition)
    {
        if (IsDragging)
            OnDragRelease?.Invoke(Direction, IsPositionInsideCancelButton(eventPosition - InitialTouchPosition));
        else
            OnClick?.Invoke();
    }

    protected override void PointerUp()
    {
        StopTimer();
        _currentEventPosition = Vector2.Zero;
        base.PointerUp();
    }

    private void StopTimer() => (_timerEnabled, _timer) = (false, 0);
}
