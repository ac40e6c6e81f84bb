using System.Numerics;
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>A picture with a limited life, which may fly to a target meanwhile.</summary>
public sealed partial class UITween_ParticleBehavior : UiBehaviour
{
    private List<UITween_ParticleBehavior> _pool = [];
    private float? _flightDelay;
    private float _flightTime;
    private float _flightLength;

    public Image Image { get; private set; } = null!;

    /// <summary>The position at the start.</summary>
    public Vector3 Origin { get; private set; }

    public float LifeTime { get; private set; }
    public float Timer { get; private set; }

    /// <summary>The past share of its life, from 0 to 1.</summary>
    public float NormalTimer => LifeTime > 0 ? Timer / LifeTime : 1;

    /// <summary>The past share of its flight, from 0 to 1.</summary>
    public float NormalAltTimer => _flightLength > 0 ? MathF.Min(_flightTime / _flightLength, 1) : 0;

    /// <summary>A random position between the lower and the upper curves, fixed for its whole life.</summary>
    public float Pick { get; private set; }

    internal bool HasHit { get; set; }

    /// <param name="pool">Contains the picture while it lives.</param>
    public void StartParticle(float lifetime, Vector2 startSize, Image image, List<UITween_ParticleBehavior> pool)
    {
        (LifeTime, Image, Origin, _pool) = (lifetime, image, Transform.Position, pool);
        image.RectTransform.SetSize(Axis.Horizontal, startSize.X);
        image.RectTransform.SetSize(Axis.Vertical, startSize.Y);
        pool.Add(this);
    }

    /// <summary>Starts the flight after a delay in seconds.</summary>
    public void StartAltTime(float delay) => _flightDelay = delay;

    protected override void Awake() => Pick = Runtime.Current.Random.Between(0f, 1f);

    protected override void Update()
    {
        if (Timer >= LifeTime)
        {
            SceneObject.Destroy();
            return;
        }

        if (_flightLength == 0 && Timer >= _flightDelay)
            _flightLength = LifeTime - Timer;

        Timer += Runtime.Current.Time.Delta;
        if (_flightLength > 0)
            _flightTime = Timer - (LifeTime - _flightLength);
    }

    /// <summary>Detaches the picture from the effect that moved it. It stays until its life ends.</summary>
    internal void LeavePool() => _pool = [];

    protected override void OnDestroy() => _pool.Remove(this);
}
