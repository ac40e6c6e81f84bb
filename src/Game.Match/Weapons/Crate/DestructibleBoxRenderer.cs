/*
 * Animates the box by setting its scale each frame from two values between 0 and 1: _age rises
 * while it lands, and _hit falls back after OnHit. OnDestroyBox replaces the box with an
 * explosion.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>The visible box.</summary>
public sealed partial class DestructibleBoxRenderer : BaseRenderer
{
    private const float HitScale = 0.2f;
    private const float SecondsOfHit = 0.12f;
    private const float SecondsToLand = 0.16f;

    [Field] private SceneObject _boxObj = null!;
    [Field] private PooledParticleSystem _boxExplosion = null!;

    private float _hit;
    private float _age;

    public void OnHit() => _hit = 1;

    public void OnDestroyBox()
    {
        _boxObj.SetActive(false);
        _boxExplosion.Play();
    }

    protected override void LateUpdate()
    {
        var seconds = Runtime.Current.Time.Delta;
        _age = MathF.Min(_age + seconds / SecondsToLand, 1);
        _hit = MathF.Max(_hit - seconds / SecondsOfHit, 0);
        // With _age and _hit both at 1, the box is 1.2 wide and 0.9 high. With _age at 0 it has no
        // size.
        var size = _age * (1 + HitScale * _hit);

        // It lands with a squash.
        _boxObj.Transform.LocalScale = new Vector3(size, _age * (1 - HitScale * _hit * 0.5f), size);
    }
}
