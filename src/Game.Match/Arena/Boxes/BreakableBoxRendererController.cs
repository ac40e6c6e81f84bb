/*
 * Connects a box's game state to its BreakableBoxRenderer. On waking it finds the box and its
 * visibility and hands Initialize to the box's start handlers; OnInitialized then creates the
 * renderer. Until that has happened, the update, pickup and health callbacks find no renderer and
 * return. Afterwards each update passes on whether the main player can see the box, which drives
 * the fade.
 */
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Sound;

namespace Game.Match.Arena;

/// <summary>Shows the state of a box and plays its sounds.</summary>
[Shows<BreakableBoxController>]
public sealed partial class BreakableBoxRendererController : BaseRendererController<BreakableBoxRenderer>, IHealth, IPickupRenderer, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    private BreakableBoxController _box = null!;
    private VisibilityController _visibility = null!;

    private static SkillObject Crate => GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.DestructibleBox);

    private bool IsSeen => MainPlayer.VisibilityHolder.CanSee(_visibility);

    public void UpdateLoop()
    {
        if (Renderer.Exists())
            Renderer.ShowTo(IsSeen);
    }

    public void OnStartPickup(bool fullConsumables, float percentage)
    {
        // The circle has the same color for every box, and fullConsumables does not change it.
        if (Renderer.Exists())
            Renderer.ShowCircleLoading(GameCore.Config.SkillsConfig.GetRarityColor(SkillRarity.None), percentage);
    }

    public void OnStopPickup()
    {
        if (Renderer.Exists())
            Renderer.HideCircleLoading();
    }

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        // A box that is already broken shows no hit and plays no hit sound; OnDied covers the
        // breaking.
        if (!Renderer.Exists() || _box.IsDestroy)
            return;

        Renderer.OnHit();
        Crate.GetSoundEvent(SoundType.SkillSufferDamage).Play(SceneObject);
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (!Renderer.Exists())
            return;

        // The box may break in the middle of a pickup, so the circle is removed along with it.
        Renderer.HideCircleLoading();
        Renderer.OnDestroyBox();
        if (_box is DestructibleGlassBoxController)
            SoundsManager.Play(SoundType.ArenaObjectGlass, SceneObject);
        else
            Crate.GetSoundEvent(SoundType.SkillDestroyed).Play(SceneObject);
    }

    public override void DestroyRenderer()
    {
        // Destroys the whole object of the renderer, not just the component.
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    protected override void AwakeCallback()
    {
        _box = GetComponent<BreakableBoxController>()!;
        _visibility = GetComponent<VisibilityController>()!;
        _box.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        // The name selects the object to create: glass has its own, and every other box uses the
        // crate's.
        Renderer = Core.SceneObjectFactory.Instantiate<BreakableBoxRenderer>(_box is DestructibleGlassBoxController ? "DestructibleGlassBoxRenderer" : "DestructibleBoxRenderer");

        // A box that is placed in a bush must not be visible until the next tick.
        if (GetComponent<BiomeController>() is { } ground)
            ground.ForceUpdate();

        // The renderer starts at full opacity, so without atOnce a hidden box would show for
        // several frames while it fades out.
        Renderer.ShowTo(IsSeen, atOnce: true);
    }
}
