/*
 * Shows the simulated trap of the TrapController on the same object. AwakeCallback finds that
 * controller and registers Initialize to run when it starts; OnInitialized creates the renderer,
 * UpdateLoop passes it the cooldown and bite radius, and ActivateTrap plays the bite and its
 * sound.
 */
using System.Numerics;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows a trap on clients.</summary>
[Shows<TrapController>]
[Reusable]
public sealed partial class TrapRendererController : BaseRendererController<TrapRenderer>, ITrap, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    private TrapController _trap = null!;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    public void ActivateTrap(Vector3 position)
    {
        if (!Renderer.Exists())
            return;

        Renderer.Bite(position);
        GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.Trap).GetSoundEvent(SoundType.SkillActivate).Play(SceneObject);
    }

    public void UpdateLoop()
    {
        if (Renderer.Exists())
            Renderer.ShowReach(_trap.CooldownInflictDamage, _trap.BiteRadius);
    }

    protected override void AwakeCallback()
    {
        _trap = GetComponent<TrapController>()!;
        _trap.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = Core.SceneObjectFactory.Instantiate<TrapRenderer>();
        // Opens at the trap's present age in seconds. The cast keeps fractions: at 30 ticks per
        // second, 45 ticks would give 1.5, not 1.
        Renderer.Open((Tick - _trap.LaidTick) / (float)GameConstants.TicksPerSecond);
    }
}
