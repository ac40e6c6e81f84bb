using System.Numerics;
using Engine.Physics;

namespace Thicket.Views;

/// <summary>Flies straight ahead or to a target, and plays the hit there.</summary>
internal sealed partial class VFXProjectileTester : Behaviour, ITriggerListener
{
    private const float ArrivalDistance = 0.01f;

    /// <summary>The target. Without one, the projectile flies straight ahead.</summary>
    [Field] private Transform? _target;

    /// <summary>Speed in units per second without a target, otherwise the covered share of the remaining way per second.</summary>
    [Field] private float _speed = 12;

    /// <summary>Seconds until the hit, if there is no target.</summary>
    [Field] private float _duration = 0.5f;

    [Field] private float _destroyDelay;
    [Field] private SceneObject? _hitEffect;
    [Field] private SceneObject? _missEffect;

    private float _seconds;
    private bool _hasHit;

    public bool Miss { get; set; }

    public void OnTriggerEnter(Collider other) => Hit();

    public void OnTriggerExit(Collider other)
    {
    }

    protected override void Update()
    {
        if (_hasHit)
            return;

        var seconds = Runtime.Current.Time.Delta;
        _seconds += seconds;
        if (!_target.Exists())
        {
            Transform.Position += Transform.Forward * (seconds * _speed);
            if (_seconds > _duration)
                Hit();

            return;
        }

        var way = _target.Position - Transform.Position;
        if (way.Length() <= ArrivalDistance)
        {
            Hit();
            return;
        }

        Transform.SetPose(Transform.Position + way * MathF.Min(1, seconds * _speed), Rotation.Look(way, Vector3.UnitY));
    }

    private void Hit()
    {
        if (_hasHit)
            return;

        _hasHit = true;
        var effect = Miss ? _missEffect : _hitEffect;
        if (effect.Exists())
            effect.Instantiate().Transform.Position = Transform.Position;

        CallLater(_destroyDelay, SceneObject.Destroy);
    }
}
