using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>A box as players see it: whole, hit, or in pieces.</summary>
public sealed partial class BreakableBoxRenderer : BaseRenderer
{
    private static readonly Vector3 Punch = new(0.2f);

    [Field] private SceneObject _boxObj = null!;
    [Field] private PooledParticleSystem _boxExplosion = null!;

    public void OnHit() => _boxObj.Transform.PunchScale(Punch, 0.25f, vibrations: 4);

    public void OnDestroyBox()
    {
        _boxObj.SetActive(false);
        _boxExplosion.Play();
    }
}
