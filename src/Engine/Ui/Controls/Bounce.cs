using System.Numerics;

namespace Engine.Ui;

/// <summary>Animates an element's size with a small spring when the mouse points at it, when it is pressed, and when its text changes.</summary>
public sealed partial class Bounce : UiBehaviour
{
    private const float LongestStep = 1 / 120f;
    private const float MostBetweenJumps = 0.02f;

    /// <summary>The most units by which an element grows under the mouse, so that large cards do not cover their neighbours.</summary>
    private const float MostGrowth = 16;

    [Field] private float _stiffness = 700;
    [Field] private float _damping = 22;
    [Field] private float _pressedScale = 0.93f;
    [Field] private float _hoveredScale = 1.06f;
    [Field] private Text? _watched;

    private string? _seen;
    private Vector3 _restScale = Vector3.One;

    /// <summary>The scale that this component set last, and the one that another animation has set since.</summary>
    private Vector3 _shownScale, _otherScale;

    private float _offset;
    private float _speed;
    private float _target;
    private bool _isMoving;
    private bool _isPressed;
    private bool _isHovered;

    /// <summary>Keeps the element smaller while it is pressed.</summary>
    public void SetPressed(bool pressed)
    {
        _isPressed = pressed;
        Aim();
    }

    /// <summary>Keeps the element a little larger while the mouse points at it.</summary>
    public void SetHovered(bool hovered)
    {
        _isHovered = hovered;
        Aim();
    }

    /// <summary>Gives the element its own size back at once, for an animation that starts from it, and continues after that animation.</summary>
    public void GiveWay()
    {
        Rest();
        if (_isPressed || _isHovered)
            Aim();
    }

    /// <summary>Makes the element jump once, for example when its number changes.</summary>
    public void Kick(float strength = 0.18f)
    {
        Begin();
        _speed += strength * MathF.Sqrt(_stiffness) * 1.5f;
    }

    protected override void Update()
    {
        Watch();
        if (!_isMoving)
            return;

        if (IsAnimatedElsewhere())
            return;

        for (var rest = MathF.Min(Runtime.Current.Time.UnscaledDelta, 0.1f); rest > 0; rest -= LongestStep)
        {
            var step = MathF.Min(rest, LongestStep);
            _speed += ((_target - _offset) * _stiffness - _speed * _damping) * step;
            _offset += _speed * step;
        }

        if (_target == 0 && MathF.Abs(_offset) < 0.001f && MathF.Abs(_speed) < 0.01f)
            Rest();
        else
            RectTransform.LocalScale = _shownScale = _restScale * (1 + _offset);
    }

    protected override void OnDisable()
    {
        (_isPressed, _isHovered) = (false, false);
        Rest();
    }

    /// <summary>Starts a jump when the watched text changes, but not when it first appears.</summary>
    private void Watch()
    {
        if (!_watched.Exists() || ReferenceEquals(_seen, _watched.Value))
            return;

        // A number that counts up changes in every frame; the next jump must wait until the previous one is almost over.
        if (_seen != null && _seen != _watched.Value && _offset - _target < MostBetweenJumps)
            Kick();

        _seen = _watched.Value;
    }

    /// <summary>
    /// Leaves the element to another animation, for example while its page appears under the mouse. If it ends with another scale than it
    /// began with, that is the new scale at rest.
    /// </summary>
    private bool IsAnimatedElsewhere()
    {
        var scale = RectTransform.LocalScale;
        if (scale == _shownScale)
            return false;

        var isMoving = scale != _otherScale;
        (_otherScale, _restScale) = (scale, isMoving ? _restScale : scale);
        return isMoving;
    }

    private void Aim()
    {
        Begin();
        _target = _isPressed ? _pressedScale - 1 : _isHovered ? MathF.Min(_hoveredScale - 1, MostGrowth / MathF.Max(1, MathF.Max(RectTransform.Size.X, RectTransform.Size.Y))) : 0;
    }

    private void Begin()
    {
        if (_isMoving)
            return;

        _isMoving = true;
        _restScale = _shownScale = RectTransform.LocalScale;
    }

    private void Rest()
    {
        if (!_isMoving)
            return;

        _isMoving = false;
        (_offset, _speed, _target) = (0, 0, 0);

        // Another animation that has taken over brings the element to rest itself, perhaps to a size that this component has not seen yet.
        if (RectTransform.LocalScale == _shownScale)
            RectTransform.LocalScale = _restScale;
    }
}
