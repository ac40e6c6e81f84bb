using System.Numerics;
using Engine.Physics;

namespace Thicket.Views;

/// <summary>Flies ahead for a while, or to a target, and shows the hit there.</summary>
internal sealed partial class VFXProjectileTester : Behaviour, ITriggerListener
{
    private const float Arrival = 0.01f;

    /// <summary>Flies there, and straight ahead without one.</summary>
    [Field] private Transform? _target;

    /// <summary>Units a second, or the share of what is left of the way to a target.</summary>
    [Field] private float _speed = 12;

    /// <summary>Seconds after which it hits without a target.</summary>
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
        if (way.Length() <= Arrival)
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
