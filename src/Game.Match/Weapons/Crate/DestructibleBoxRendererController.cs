/*
 * Turns the health events of a box into visuals and sounds. AwakeCallback finds the health
 * component and registers Initialize with the box's start handler, and OnInitialized creates the
 * renderer. Damage or death can be reported while there is no renderer, so both handlers check for
 * it.
 */
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows a box to players: how it shakes when it is hit, and how it breaks.</summary>
[Shows<DestructibleBoxController>]
public sealed partial class DestructibleBoxRendererController : BaseRendererController<DestructibleBoxRenderer>, IHealth
{
    [Dependency] private partial GameCore Core { get; }

    private HealthController _health = null!;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        // A dead box does not shake; its end is shown by OnDied.
        if (!Renderer.Exists() || _health.IsDead())
            return;

        Renderer.OnHit();
        Play(SoundType.SkillSufferDamage);
    }

    void IHealth.OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        // Done before the renderer check, so that the collider becomes a trigger even if nothing
        // is drawn.
        if (GetComponent<Collider>() is { } collider)
            collider.IsTrigger = true;
        if (!Renderer.Exists())
            return;

        Renderer.OnDestroyBox();
        Play(SoundType.SkillDestroyed);
    }

    protected override void AwakeCallback()
    {
        _health = GetComponent<HealthController>()!;
        GetComponent<DestructibleBoxController>()!.AddStartHandler(Initialize);
    }

    protected override void OnInitialized() => Renderer = Core.SceneObjectFactory.Instantiate<DestructibleBoxRenderer>();

    /// <summary>
    /// The sounds come from the configuration of the box's skill and are played at this object.
    /// </summary>
    private void Play(SoundType sound) =>
        GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.DestructibleBox).GetSoundEvent(sound).Play(SceneObject);
}
