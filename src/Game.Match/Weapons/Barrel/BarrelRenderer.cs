using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Interpolation;

namespace Game.Match.Weapons;

/// <summary>The visible barrel, which hops along when somebody runs in it.</summary>
public partial class BarrelRenderer : BaseRenderer
{
    private const float LongestGlide = 10;
    private const float HopHeight = 0.14f;
    private const float HopsPerUnit = 2.6f;
    private const float Tilt = 7;

    [Field] protected SceneObject BarrelObj { get; set; } = null!;
    [Field] protected PooledParticleSystem BarrelExplosion { get; set; } = null!;

    /// <summary>Raised when it bursts, for looks that have more to show.</summary>
    [Field] public ObjectEvent OnExplode { get; private set; } = new();

    private Vector3Interpolator _place;
    private float _way;

    public void Explode()
    {
        BarrelObj.SetActive(false);
        BarrelExplosion.Play();
        OnExplode.Invoke();
    }

    protected override void Start()
    {
        base.Start();
        _place = new Vector3Interpolator(Transform.Position, LongestGlide);
    }

    protected override void LateUpdate()
    {
        if (!Transform.Parent.Exists() || !BarrelObj.ActiveSelf)
            return;

        var before = _place.CurrentValue;
        _place.UpdateValue(Transform.Parent.Position);
        var moved = Vector3.Distance(before, _place.CurrentValue);

        // Who stops comes down on his feet.
        _way = moved > 0.005f ? _way + moved * HopsPerUnit : MathF.Round(_way / MathF.PI) * MathF.PI;
        var (sin, cos) = MathF.SinCos(_way);
        Transform.SetPose(_place.CurrentValue + new Vector3(0, MathF.Abs(sin) * HopHeight, 0), Rotation.FromEuler(0, 0, sin * cos * Tilt));
    }
}
