using System.Numerics;
using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows a projectile to players, and what becomes of it.</summary>
[Shows<ProjectileController>(FadingSeconds = 1)]
public sealed partial class ProjectileRendererController : BaseRendererController<ProjectileRenderer>, IProjectile
{
    [Dependency] private partial GameCore Core { get; }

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
        var kind = shot.Category is SkillCategory.Gun or SkillCategory.Spear ? shot.Category : SkillCategory.Bow;
        Renderer = Core.SceneObjectFactory.Instantiate<ProjectileRenderer>($"{kind}Projectile");
        Renderer.Setup(shot.Origin, shot.Dir);
    }

    private void Hide()
    {
        if (Renderer.Exists())
            Renderer.Hide();
    }
}
