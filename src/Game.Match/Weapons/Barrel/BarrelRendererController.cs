using Game.Match.Arena;
using Game.Match.Cameras;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows a barrel to players, and how it bursts.</summary>
[Shows<BarrelController>]
public sealed partial class BarrelRendererController : BaseRendererController<BarrelRenderer>, IBarrelDestroyObserver
{
    [Dependency] private partial GameCore Core { get; }

    private BarrelController _barrel = null!;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    public void OnBarrelDestroy()
    {
        GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.Barrel).GetSoundEvent(Platform.Sound.SoundType.SkillDestroyed).Play(SceneObject);
        if (!Renderer.Exists())
            return;

        Renderer.Explode();
        var camera = GameplayCameraController.Main;
        if (camera.Exists() && GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(_barrel.OwnerNetworkId) is { IsLocalPlayer: true })
            camera.OnInsideBarrelBreak();
    }

    protected override void AwakeCallback()
    {
        _barrel = GetComponent<BarrelController>()!;
        _barrel.AddStartHandler(Initialize);
    }

    /// <summary>Arenas may have their own looks of barrels, as of everything that stands about.</summary>
    protected override void OnInitialized()
    {
        var look = Core.SceneObjectFactory.GetTemplateFromBundle<BarrelRenderer>()!;
        if (ArenaRoot.Current.Exists())
            look = Props.InVariation(ArenaRoot.Current)(look);

        Renderer = look.Instantiate().GetComponent<BarrelRenderer>();
    }
}
