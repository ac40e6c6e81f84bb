using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows the ground that a lion is about to roar over, and the shock wave of the roar.</summary>
public sealed partial class RoarRenderer : BaseRenderer
{
    private const float FullCircle = 360;

    /// <summary>Range for which the particle effect is drawn. It is scaled from that to the range of the roar.</summary>
    private const float WaveRange = 7.5f;
    private const float AroundRange = 5.5f;

    [Field] private GroundHint _hint = null!;
    [Field] private PooledParticleSystem _muzzle = null!;
    [Field] private PooledParticleSystem _wave = null!;
    [Field] private PooledParticleSystem _around = null!;

    private float _yaw;
    private float _range;
    private float _angle;
    private bool _isFriendly;

    public void Setup(Vector3 direction, float range, float angle, bool isFriendly)
    {
        (_yaw, _range, _angle, _isFriendly) = (Rotation.YawOf(direction), range, angle, isFriendly);
        Transform.LocalRotation = Quaternion.Identity;
        Charge(0);
    }

    /// <param name="progress">Share of the preparation that has passed, from 0 to 1.</param>
    public void Charge(float progress)
    {
        _hint.ShowSector(Transform.Position, _yaw, _range, _angle, GameplayHelper.ObstaclesProjectileHitMask);
        _hint.PaintThreat(_isFriendly, ThreatColors.Fill(1, 0.6f, 0.05f, progress), progress);
    }

    public void DoRoar()
    {
        Hide();
        Transform.Rotation = Rotation.Yaw(_yaw);
        _muzzle.Play();
        var wave = _angle < FullCircle ? _wave : _around;
        wave.Transform.LocalScale = new Vector3(_range / (_angle < FullCircle ? WaveRange : AroundRange));
        wave.Play();
    }

    public void Hide() => _hint.Hide();
}
