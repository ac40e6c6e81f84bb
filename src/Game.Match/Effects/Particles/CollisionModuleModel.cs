/*
 * Carries the collision settings from one particle system to another as a part of
 * ParticleSystemModel. The planes are the only setting held as an array, and PopulateLists writes
 * them entry by entry instead of clearing the list of the target first.
 */
using Engine.Particles;
using Engine.Physics;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's collision module.</summary>
[Snapshot(typeof(CollisionModule))]
public readonly partial struct CollisionModuleModel
{
    private readonly MinMaxCurve _bounce;
    private readonly float _bounceMultiplier;
    private readonly float _colliderForce;
    private readonly LayerMask _collidesWith;
    private readonly MinMaxCurve _dampen;
    private readonly float _dampenMultiplier;
    private readonly bool _enabled;
    private readonly bool _enableDynamicColliders;
    private readonly MinMaxCurve _lifetimeLoss;
    private readonly float _lifetimeLossMultiplier;
    private readonly int _maxCollisionShapes;
    private readonly float _maxKillSpeed;
    private readonly int _maxPlaneCount;
    private readonly float _minKillSpeed;
    private readonly ParticleCollisionMode _mode;
    private readonly bool _multiplyColliderForceByCollisionAngle;
    private readonly bool _multiplyColliderForceByParticleSize;
    private readonly bool _multiplyColliderForceByParticleSpeed;
    private readonly ParticleCollisionQuality _quality;
    private readonly float _radiusScale;
    private readonly bool _sendCollisionMessages;
    private readonly ParticleCollisionType _type;
    private readonly float _voxelSize;
    /// <summary>
    /// Entries can be null. With three stored planes, a target that has five gets its first three
    /// overwritten and keeps the other two, while a target that has one gets two added.
    /// </summary>
    private readonly Transform?[] _planes;

    /// <summary>Additional planes of the target stay.</summary>
    partial void PopulateLists(CollisionModule target) => ModelLists.Overwrite(target.Planes, _planes);
}
