using System.Numerics;
using Game.Match.Animals;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows a projectile to players, and what becomes of it.</summary>
[Shows<ProjectileController>(FadingSeconds = 1)]
public sealed partial class ProjectileRendererController : BaseRendererController<ProjectileRenderer>, IProjectile
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>For weapons whose projectiles have no look of their own.</summary>
    private const string UsualTemplate = "BowProjectile";

    private ProjectileController _projectile = null!;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    public void OnClientHitTarget() => Hide();

    public void OnServerHitTarget(Vector3 position, uint hitNetId)
    {
        if (Renderer.Exists())
            Renderer.ShowHit(position);

        Hide();
    }

    public void OnServerMissedTarget() => Hide();

    protected override void AwakeCallback()
    {
        _projectile = GetComponent<ProjectileController>()!;
        _projectile.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        var shot = _projectile.ProjectileProperties;
        var own = $"{shot.Category}Projectile";
        Renderer = Core.SceneObjectFactory.Instantiate<ProjectileRenderer>(Core.SceneObjectFactory.GetTemplateFromBundle(own).Exists() ? own : UsualTemplate);
        Renderer.Setup(shot.Origin, shot.Dir);
    }

    private void Hide()
    {
        if (Renderer.Exists())
            Renderer.Hide();
    }
}
