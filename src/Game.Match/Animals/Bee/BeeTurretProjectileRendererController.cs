/*
 * Creates the visible projectile once the networked one has started, and makes the turret recoil.
 * Removal does not destroy the renderer here: it bursts first and then destroys itself.
 */
using Game.Match.Effects;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Shows a wax projectile and the recoil of the turret.</summary>
[Shows<BeeTurretProjectileController>]
public sealed partial class BeeTurretProjectileRendererController : BaseRendererController<BeeTurretProjectileRenderer>
{
    [Dependency] private partial GameCore Core { get; }

    private BeeTurretProjectileController _projectile = null!;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.Burst();
    }

    protected override void AwakeCallback()
    {
        _projectile = GetComponent<BeeTurretProjectileController>()!;
        _projectile.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = Core.SceneObjectFactory.Instantiate<BeeTurretProjectileRenderer>();
        // The age of the shot lets a renderer created late join the flight at the right place:
        // spawned at tick 100 and shown at 103, it starts at 3.
        Renderer.Setup(_projectile, Tick - _projectile.Shot.SpawnTick);
        var turret = GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(_projectile.Shot.TurretNetId);
        if (turret.Exists())
            turret.StartEffect(EffectType.BeeTurretProjectileShoot, 0);
    }
}
