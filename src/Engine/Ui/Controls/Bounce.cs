using System.Numerics;

namespace Engine.Ui;

/// <summary>Animates an element's size with a small spring when it is pressed or its text changes.</summary>
public sealed partial class Bounce : UiBehaviour
{
    private const float LongestStep = 1 / 120f;
    private const float MostBetweenJumps = 0.02f;

    [Field] private float _stiffness = 700;
    [Field] private float _damping = 22;
    [Field] private float _pressedScale = 0.93f;
    [Field] private Text? _watched;

    private string? _seen;
    private Vector3 _restScale = Vector3.One;
    private float _offset;
    private float _speed;
    private float _target;
    private bool _isMoving;

    /// <summary>Keeps the element smaller while it is pressed.</summary>
    public void SetPressed(bool pressed)
    {
        Begin();
        _target = pressed ? _pressedScale - 1 : 0;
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

        for (var rest = MathF.Min(Runtime.Current.Time.UnscaledDelta, 0.1f); rest > 0; rest -= LongestStep)
        {
            var step = MathF.Min(rest, LongestStep);
            _speed += ((_target - _offset) * _stiffness - _speed * _damping) * step;
            _offset += _speed * step;
        }

        if (_target == 0 && MathF.Abs(_offset) < 0.001f && MathF.Abs(_speed) < 0.01f)
            Rest();
        else
            RectTransform.LocalScale = _restScale * (1 + _offset);
    }

    protected override void OnDisable() => Rest();

    /// <summary>Starts a jump when the watched text changes, but not when it first appears.</summary>
    private void Watch()
    {
        if (!_watched.Exists() || ReferenceEquals(_seen, _watched.Value))
            return;

        // A number that counts up changes in every frame; the next jump must wait until the previous one is almost over.
        if (_seen != null && _seen != _watched.Value && _offset < MostBetweenJumps)
            Kick();

        _seen = _watched.Value;
    }

    private void Begin()
    {
        if (_isMoving)
            return;

        _isMoving = true;
        _restScale = RectTransform.LocalScale;
    }

    private void Rest()
    {
        if (!_isMoving)
            return;

        _isMoving = false;
        (_offset, _speed, _target) = (0, 0, 0);
        RectTransform.LocalScale = _restScale;
    }
}
