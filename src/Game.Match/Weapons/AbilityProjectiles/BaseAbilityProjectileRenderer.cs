using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Draws a projectile of an ability on its straight path.</summary>
public partial class BaseAbilityProjectileRenderer : BaseRenderer
{
    [Field] private SceneObject _projectile = null!;
    [Field] private PooledParticleSystem? _impact;

    private Action? _onComplete;
    private float _duration;
    private float _seconds;

    public AbilitySystemProjectileProperties Properties { get; private set; }

    protected SceneObject Projectile => _projectile;

    /// <summary>The end of the path.</summary>
    protected virtual Vector3 Goal => Properties.FinalPosition;

    /// <summary>The share of the path that the projectile has flown.</summary>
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

    /// <summary>Ends the projectile at a place. Has no effect if it has ended already.</summary>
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

    /// <summary>Lets derived classes change the path.</summary>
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
