/*
 * Shows gusts at even distances along a projectile's path if its owner has an active knock-back
 * item. Prepare runs when the projectile starts, looks up the settings and switches this behaviour
 * off when there are none. UpdateLoop then compares the distance travelled with that of the next
 * gust.
 */
using System.Numerics;
using Engine.Particles;
using Game.Match.Effects;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Shows the gusts beside the way of a shot that pushes people aside.</summary>
[Shows<ProjectileController>]
public sealed partial class TrailKnockbackRendererController : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private partial AssetDatabase Assets { get; }

    private ProjectileController _projectile = null!;
    private TrailKnockbackData? _data;
    private float _nextDistance;

    public void UpdateLoop()
    {
        if (!_data.Exists() || _projectile.TravelledDistance < _nextDistance)
            return;

        var shot = _projectile.ProjectileProperties;
        var gust = new SceneObject("Gust", SceneObject).AddComponent<PooledParticleSystem>();
        gust.Template = Assets.Load<ParticleSystem>("SpearTrailKnockbackParticle");
        // Placed at the exact distance rather than at the projectile, so the spacing does not
        // depend on the frame rate: the default settings give 2.5, 7.5 and 12.5. Each update
        // starts one gust at most; a fast shot catches up in later updates.
        gust.Play((shot.Origin + shot.Dir * _nextDistance).ToVector3(), Rotation.Yaw(Rotation.YawOf(shot.Dir.ToVector3())));
        _nextDistance += _data.DistanceBetweenEffect;
    }

    protected override void AwakeCallback()
    {
        _projectile = GetComponent<ProjectileController>()!;
        _projectile.AddStartHandler(Prepare);
    }

    private void Prepare(SceneObject projectile)
    {
        var shot = _projectile.ProjectileProperties;
        var owner = GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(shot.PlayerNetId);
        _data = TrailKnockback.Of(owner.Exists() ? owner.SceneObject : null, shot.Category, ProjectileController.TrailData)?.Data;
        Enabled = _data.Exists();
        _nextDistance = _data.Exists() ? _data.InitialDistance : 0;
    }
}
