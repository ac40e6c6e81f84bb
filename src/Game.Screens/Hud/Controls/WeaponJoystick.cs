using System.Numerics;
using Engine.Input;

namespace Game.Screens.Hud;

/// <summary>The stick of a weapon, a special or an item. A tap uses it at once; a drag aims first, and returning to the middle cancels.</summary>
public sealed partial class WeaponJoystick : Joystick
{
    [Dependency] private partial InputState Input { get; }

    /// <summary>How long a finger has to rest until it starts to aim.</summary>
    private const float HoldSeconds = 0.5f;

    [Field] private bool _timerEnabledJoystick;

    private Vector2 _currentEventPosition;
    private bool _alreadyCancelling = true;
    private bool _timerEnabled;
    private float _timer;

    /// <summary>Raised when an aiming finger leaves the stick, with the direction and whether it has returned to the middle to cancel.</summary>
    public event Action<Vector2, bool>? OnDragRelease;

    public event Action? OnClick;

    /// <summary>Whether the present touch aims something, so that a return to the middle cancels it.</summary>
    public bool Aims { get; set; } = true;

    /// <summary>Whether the aim is back in the middle, where releasing the stick does not shoot. A gamepad vibrates when it gets there.</summary>
    public bool IsCancelling()
    {
        if (!IsDragging || !IsPositionInsideCancelButton(_currentEventPosition))
            return _alreadyCancelling = false;

        if (!_alreadyCancelling && Aims)
            Input.Pulse();

        return _alreadyCancelling = true;
    }

    protected override float CancelRadius => 25;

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
