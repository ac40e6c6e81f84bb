using Game.Match.Effects;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Shows a honey bomb from the turret until its puddle has disappeared.</summary>
[Shows<BeeTurretBombPuddleController>(FadingSeconds = 0.6f)]
public sealed partial class BeeTurretBombRendererController : BaseRendererController<BeeTurretBombRenderer>
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private BeeTurretBombPuddleController _honey = null!;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    protected override void AwakeCallback()
    {
        _honey = GetComponent<BeeTurretBombPuddleController>()!;
        _honey.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        var shot = _honey.Shot;
        var main = MainPlayer?.Behaviour;
        var isAlly = main.Exists() && Core.RefereeHolder.IsSameTeam(main.NetId, shot.BeeNetId, strongOnly: false);
        Renderer = Core.SceneObjectFactory.Instantiate<BeeTurretBombRenderer>();
        Renderer.Setup(shot, _honey.Parameters, (Tick - shot.SpawnTick) / (float)GameConstants.TicksPerSecond, isAlly);
        var turret = GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(shot.TurretNetId);
        if (turret.Exists())
            turret.StartEffect(EffectType.BeeHoneyBombShoot, 0);
    }
}
