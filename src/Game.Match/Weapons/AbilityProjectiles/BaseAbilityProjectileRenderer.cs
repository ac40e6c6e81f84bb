using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Something that an ability throws, on its straight way to where it was aimed at.</summary>
public partial class BaseAbilityProjectileRenderer : BaseRenderer
{
    [Field] private SceneObject _projectile = null!;
    [Field] private PooledParticleSystem? _impact;

    private Action? _onComplete;
    private float _duration;
    private float _seconds;

    public AbilitySystemProjectileProperties Properties { get; private set; }

    protected SceneObject Projectile => _projectile;

    /// <summary>Where it will end.</summary>
    protected virtual Vector3 Goal => Properties.FinalPosition;

    /// <summary>The share of its way that it has flown.</summary>
    protected float Progress => _duration > 0 ? Math.Clamp(_seconds / _duration, 0, 1) : 1;

    public void Launch(AbilitySystemProjectileProperties properties, Action onComplete)
    {
        Properties = Aim(properties);
        var way = Properties.FinalPosition - Properties.InitialPosition;
        (_onComplete, _seconds) = (onComplete, 0);
        _duration = properties.Speed > 0 ? way.Length() / properties.Speed : 0;
        SceneObject.SetActive(true);
        _projectile.SetActive(true);
        Transform.SetPose(Properties.InitialPosition, way == Vector3.Zero ? Transform.Rotation : Rotation.Look(way, Vector3.UnitY));
        OnLaunched();
    }

    /// <summary>It ends here, if it has not ended before.</summary>
    public void Hit(Vector3 place)
    {
        if (_onComplete is not { } onComplete)
            return;

        _onComplete = null;
        Transform.Position = place;
        _projectile.SetActive(false);
        OnEnded();
        if (_impact.Exists())
            _impact.Play();

        onComplete();
    }

    /// <summary>Has a say in where it flies.</summary>
    protected virtual AbilitySystemProjectileProperties Aim(AbilitySystemProjectileProperties properties) => properties;

    protected virtual void OnLaunched()
    {
    }

    protected virtual void OnEnded()
    {
    }

    protected override void Update()
    {
        if (_onComplete == null)
            return;

        _seconds += Runtime.Current.Time.Delta;
        Transform.Position = Vector3.Lerp(Properties.InitialPosition, Goal, Progress);
        if (_seconds >= _duration)
            Hit(Goal);
    }
}
