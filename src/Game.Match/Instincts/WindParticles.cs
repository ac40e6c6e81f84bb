using System.Numerics;
using Game.Match.Effects;

namespace Game.Match.Instincts;

/// <summary>How wide and how long a wind is that somebody leaves behind, in units.</summary>
public readonly record struct WindConfig(float Width, float Length);

/// <summary>Shows the wind behind its character exactly where it blows.</summary>
/// <remarks>The effect beside it is made for a width of one unit and particles that live for one second.</remarks>
public sealed partial class WindParticles : Behaviour, IPrimalRenderer
{
    private const float SecondsToFade = 0.25f;

    /// <summary>Units a second of the slowest that leaves a wind.</summary>
    private const float LeastSpeed = 1;

    /// <summary>A change of the speed by this share is not seen.</summary>
    private const float Tolerance = 0.08f;

    private PooledParticleSystem _effect = null!;
    private WindConfig _wind;
    private Vector3 _place;
    private float _speed;
    private float _shownSpeed;
    private float _opacity;
    private bool _isBlowing;

    public void EffectStarted()
    {
        _isBlowing = true;
        _place = Transform.Position;
        _speed = _shownSpeed = 0;
        _effect.Play();
        Fade(1);
    }

    public void EffectSetting<T>(T value)
    {
        if (value is not WindConfig wind)
            return;

        _wind = wind;
        _effect.Spread(wind.Width);
    }

    /// <summary>The wind dies down at once: what still showed would slow or carry nobody.</summary>
    public void EffectEnd() => _isBlowing = false;

    protected override void Awake() => _effect = GetComponent<PooledParticleSystem>()!;

    protected override void Update()
    {
        var seconds = Runtime.Current.Time.Delta;
        if (!_effect.IsBusy || seconds <= 0)
            return;

        if (_isBlowing)
            Follow(seconds);
        else if (_opacity > 0)
            Fade(MathF.Max(_opacity - seconds / SecondsToFade, 0));
    }

    /// <summary>The faster it goes, the sooner is the end of the wind behind a place.</summary>
    private void Follow(float seconds)
    {
        const float inertia = 0.1f;
        var speed = Vector3.Distance(_place, Transform.Position) / seconds;
        _place = Transform.Position;
        _speed = _speed == 0 ? speed : float.Lerp(_speed, speed, MathF.Min(seconds / inertia, 1));
        if (_speed < LeastSpeed || MathF.Abs(_speed - _shownSpeed) < _shownSpeed * Tolerance)
            return;

        _shownSpeed = _speed;
        _effect.StretchTrail(_wind.Length / _speed);
    }

    private void Fade(float opacity)
    {
        _opacity = opacity;
        _effect.UpdateOpacity(opacity);
        if (opacity == 0)
            _effect.Stop();
    }
}
