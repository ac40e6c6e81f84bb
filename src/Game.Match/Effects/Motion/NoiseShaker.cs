using System.Numerics;

namespace Game.Match.Effects;

/// <summary>Shakes its object until it is stopped.</summary>
public sealed partial class NoiseShaker : Behaviour
{
    [Field] public float Speed { get; set; } = 8;

    /// <summary>Maximum horizontal and vertical offset.</summary>
    [Field] public Vector3 Bounds { get; set; } = Vector3.One;

    /// <summary>Seconds until the shaking reaches its full strength.</summary>
    [Field] private float _inertiaBreak = 0.3f;

    private Vector3 _position;
    private float _time;
    private bool _isPlaying;

    [Handler]
    public void Play()
    {
        // An object that already shakes keeps its original position as the centre.
        if (!_isPlaying)
            _position = Transform.LocalPosition;

        (_isPlaying, _time) = (true, 0);
    }

    public void PlaySpeed(float speed)
    {
        Speed = speed;
        Play();
    }

    public void PlaySpeedBounds(float speed, Vector3 bounds)
    {
        Bounds = bounds;
        PlaySpeed(speed);
    }

    /// <summary>Stops the shaking and leaves the object at its present position.</summary>
    [Handler]
    public void Stop() => _isPlaying = false;

    protected override void Update()
    {
        if (!_isPlaying)
            return;

        _time = MathF.Min(_time + Runtime.Current.Time.Delta, _inertiaBreak);
        var (now, way) = (Runtime.Current.Time.Now * Speed, _position.Length());
        var offset = new Vector3(Noise(way * 300 + now), Noise(way * 100 + now), 0) * Bounds;
        Transform.LocalPosition = _position + offset * (_inertiaBreak > 0 ? _time / _inertiaBreak : 1);
    }

    internal static float Noise(double place) => 2 * Perlin.Noise(place, 0) - 1;
}
