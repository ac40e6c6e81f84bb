using System.Numerics;
using Game.Match.Effects;

namespace Game.Match.Instincts;

/// <summary>The width and length in world units of the wind behind a character.</summary>
public readonly record struct WindConfig(float Width, float Length);

/// <summary>Shows the wind behind its character exactly where it takes effect.</summary>
/// <remarks>The particle effect of its object is made for a width of one world unit and particles that live for one second.</remarks>
public sealed partial class WindParticles : Behaviour, IPrimalRenderer
{
    private const float SecondsToFade = 0.25f;

    /// <summary>The speed, in world units per second, at which the wind ends behind a character that rests.</summary>
    private const float RestingSpeed = 3.3f;

    /// <summary>Changes of speed below this share are not visible, and do not update the effect.</summary>
    private const float SpeedTolerance = 0.08f;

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

    /// <summary>Fades the wind out at once, as it no longer affects anybody.</summary>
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

    /// <summary>Adapts the particles to the speed: behind a faster character, the wind over a place ends sooner.</summary>
    private void Follow(float seconds)
    {
        const float inertia = 0.1f;
        var speed = Vector3.Distance(_place, Transform.Position) / seconds;
        _place = Transform.Position;
        _speed = MathF.Max(float.Lerp(_speed, speed, MathF.Min(seconds / inertia, 1)), RestingSpeed);
        if (MathF.Abs(_speed - _shownSpeed) < _shownSpeed * SpeedTolerance)
            return;

        _shownSpeed = _speed;
        _effect.EndTrail(_wind.Length, _speed);
    }

    private void Fade(float opacity)
    {
        _opacity = opacity;
        _effect.UpdateOpacity(opacity);
        if (opacity == 0)
            _effect.Stop();
    }
}
