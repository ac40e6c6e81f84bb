/*
 * Connects a pooled ProjectileRenderer to the ProjectileController on the same object.
 * AwakeCallback registers the start handler, OnInitialized takes a renderer from the pool and
 * fills it from the shot's properties, and the hit and miss callbacks play an effect before they
 * hide it. DestroyRenderer returns the renderer under the name kept in _template, so that name
 * must stay the same while a renderer is in use. Renderer is null after that, which is why the
 * callbacks check it first.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Pools;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows a projectile and its hits on clients.</summary>
[Shows<ProjectileController>(FadingSeconds = 1)]
[Reusable]
public sealed partial class ProjectileRendererController : BaseRendererController<ProjectileRenderer>, IProjectile
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    /// <summary>The template for weapons whose projectiles have no look of their own.</summary>
    private const string UsualTemplate = "BowProjectile";

    private ProjectileController _projectile = null!;
    private string _template = UsualTemplate;

    public override void DestroyRenderer()
    {
        Core.SceneObjectFactory.Destroy(_template, Renderer);
        Renderer = null;
    }

    /// <summary>
    /// Hides the body without an effect. The renderer is kept, so a later OnServerHitTarget can
    /// still show the impact, and its repeated Hide changes nothing.
    /// </summary>
    public void OnClientHitTarget() => Hide();

    public void OnServerHitTarget(Vector3 position, uint hitNetId)
    {
        if (!Renderer.Exists())
            return;

        // An id that leads to no player counts as a hit on an obstacle and shows the wall effect.
        if (GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(hitNetId).Exists())
        {
            Renderer.ShowHit(position);
            AttackSound.Play(_projectile.ProjectileProperties.PlayerNetId, _projectile.ProjectileProperties.Category, SoundType.SkillActivate, SceneObject);
        }
        else
        {
            Renderer.ShowMissEffect(position, hitWall: true);
        }

        Hide();
    }

    public void OnServerMissedTarget()
    {
        if (!Renderer.Exists())
            return;

        Renderer.ShowMissEffect(Renderer.Transform.Position, hitWall: false);
        Hide();
    }

    protected override void AwakeCallback()
    {
        _projectile = GetComponent<ProjectileController>()!;
        _projectile.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        var shot = _projectile.ProjectileProperties;
        var own = $"{shot.Category}Projectile";
        _template = Core.SceneObjectFactory.GetTemplateFromBundle(own).Exists() ? own : UsualTemplate;
        // The first shot with a template creates its pool, and later shots find it.
        if (!Core.SceneObjectFactory.TryGetPool<string, IObjectPool>(_template, out _))
            Core.SceneObjectFactory.CreatePool<ProjectileRenderer>(_template, capacity: 1);

        Renderer = Core.SceneObjectFactory.Instantiate<ProjectileRenderer>(_template);
        var tier = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(shot.Category).GetTierFromDamage(shot.Damage);
        var shooter = GameNetworkHelper.GetObjectFromNetIdValue(shot.PlayerNetId);
        var isDazzled = shooter.Exists() && shooter.GetComponent<TimedShootModifier>() is { IsActive: true };
        // Setup compares the tier with Unique before it clamps, so int.MaxValue selects the unique
        // trail. A negative tier becomes 0, the strongest ordinary trail.
        Renderer.Setup(shot.Origin, shot.Dir, shot.Rarity == SkillRarity.Unique ? ProjectileRenderer.Unique : Math.Max(tier, 0), shot.VisualEffectWeapons, isDazzled);
        Renderer.Blow(TrailKnockback.Of(shooter, shot.Category, ProjectileController.TrailData)?.Data, shot.MaxDistance);
        // Only the shooter's own camera shakes, so the local player's id must match the shot's.
        if (MainPlayer.Behaviour is var player && player.Exists() && player.NetId == shot.PlayerNetId)
            Renderer.Recoil();

        // Not for guns, whose pellets would each play the sound. They play it where the shot is fired.
        if (shooter.Exists() && shot.Category != SkillCategory.Gun && ItemKey.HasNitroItem(shooter, shot.Category))
            SoundsManager.Play(SoundType.ItemNitroShots, SceneObject);
    }

    private void Hide()
    {
        if (Renderer.Exists())
            Renderer.Hide();
    }
}
