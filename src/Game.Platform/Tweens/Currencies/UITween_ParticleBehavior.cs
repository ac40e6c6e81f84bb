using System.Numerics;
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>A picture that lives for a while, may fly meanwhile, and then is gone.</summary>
public sealed partial class UITween_ParticleBehavior : UiBehaviour
{
    private List<UITween_ParticleBehavior> _pool = [];
    private float? _flightDelay;
    private float _flightTime;
    private float _flightLength;

    public Image Image { get; private set; } = null!;

    /// <summary>Where it was when it started.</summary>
    public Vector3 Origin { get; private set; }

    public float LifeTime { get; private set; }
    public float Timer { get; private set; }

    /// <summary>How much of its life is over, from 0 to 1.</summary>
    public float NormalTimer => LifeTime > 0 ? Timer / LifeTime : 1;

    /// <summary>How much of its flight is over, from 0 to 1.</summary>
    public float NormalAltTimer => _flightLength > 0 ? MathF.Min(_flightTime / _flightLength, 1) : 0;

    /// <summary>Its place between the lower and the upper curves, the same for all its life.</summary>
    public float Pick { get; private set; }

    internal bool HasHit { get; set; }

    /// <param name="pool">Lists it for as long as it lives.</param>
    public void StartParticle(float lifetime, Vector2 startSize, Image image, List<UITween_ParticleBehavior> pool)
    {
        (LifeTime, Image, Origin, _pool) = (lifetime, image, Transform.Position, pool);
        image.RectTransform.SetSize(Axis.Horizontal, startSize.X);
        image.RectTransform.SetSize(Axis.Vertical, startSize.Y);
        pool.Add(this);
    }

    /// <summary>Lets it fly after a while.</summary>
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

    /// <summary>Goes on alone, without those who moved it.</summary>
    internal void LeavePool() => _pool = [];

    protected override void OnDestroy() => _pool.Remove(this);
}
