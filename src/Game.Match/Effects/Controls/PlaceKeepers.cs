using System.Numerics;
using Engine.Animation;
using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <summary>Turns its object towards the camera.</summary>
public sealed partial class GTMLookAtCam : Behaviour
{
    private Camera? _camera;

    protected override void OnEnable()
    {
        _camera = Camera.Main;
        Enabled = _camera.Exists();
    }

    protected override void LateUpdate()
    {
        if (_camera.Exists())
            Transform.Rotation = Rotation.Look(_camera.Transform.Position - Transform.Position, Vector3.UnitY);
    }
}

/// <summary>Keeps its object at a fixed height, even if its parents move up and down.</summary>
public sealed partial class GTMSetWorldHeight : Behaviour
{
    [Field] private float _height;

    protected override void Update() => Transform.Position = Transform.Position with { Y = _height };
}

/// <summary>Keeps its object's rotation in the world, even if its parents rotate.</summary>
public sealed partial class FixedRotation : Behaviour
{
    /// <summary>The rotation in the world; at first none.</summary>
    public Quaternion Kept
    {
        get;
        set
        {
            field = value;
            Transform.Rotation = value;
        }
    } = Quaternion.Identity;

    protected override void OnEnable() => LateUpdate();

    protected override void LateUpdate() => Transform.Rotation = Kept;
}

/// <summary>Copies the position and rotation of another object.</summary>
public sealed partial class FollowObject : Behaviour
{
    [Field] public Transform? Target { get; set; }

    protected override void Update()
    {
        if (Target.Exists())
            Transform.SetPose(Target.Position, Target.Rotation);
    }
}

/// <summary>Plays a clip while an effect plays.</summary>
public sealed partial class GTMParticleAnimationSync : Behaviour
{
    [Field] private ParticleSystem? _particleSystem;
    [Field] private ClipPlayer? _animation;

    protected override void Update()
    {
        if (!_particleSystem.Exists() || !_animation.Exists() || _particleSystem.IsPlaying == _animation.IsPlaying)
            return;

        if (_particleSystem.IsPlaying)
            _animation.Play();
        else
            _animation.Stop();
    }
}
