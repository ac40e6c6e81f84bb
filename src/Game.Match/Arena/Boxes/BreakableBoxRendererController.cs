using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Arena;

/// <summary>Shows and sounds what happens to a box.</summary>
[Shows<BreakableBoxController>]
public sealed partial class BreakableBoxRendererController : BaseRendererController<BreakableBoxRenderer>, IHealth
{
    [Dependency] private partial GameCore Core { get; }

    private BreakableBoxController _box = null!;

    private static SkillObject Crate => GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.DestructibleBox);

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (!Renderer.Exists() || _box.IsDestroy)
            return;

        Renderer.OnHit();
        Crate.GetSoundEvent(SoundType.SkillSufferDamage).Play(SceneObject);
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (!Renderer.Exists())
            return;

        Renderer.OnDestroyBox();
        if (_box is DestructibleGlassBoxController)
            SoundsManager.Play(SoundType.ArenaObjectGlass, SceneObject);
        else
            Crate.GetSoundEvent(SoundType.SkillDestroyed).Play(SceneObject);
    }

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    protected override void AwakeCallback()
    {
        _box = GetComponent<BreakableBoxController>()!;
        _box.AddStartHandler(Initialize);
    }

    protected override void OnInitialized() =>
        Renderer = Core.SceneObjectFactory.Instantiate<BreakableBoxRenderer>(_box is DestructibleGlassBoxController ? "DestructibleGlassBoxRenderer" : "DestructibleBoxRenderer");
}
