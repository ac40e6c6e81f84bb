using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows a rolling bomb to players, and its end as soon as anybody knows of it.</summary>
[Shows<BombProjectileController>(FadingSeconds = 1)]
public sealed partial class BombProjectileRendererController : BaseRendererController<ProjectileRenderer>, IProjectile
{
    [Dependency] private partial GameCore Core { get; }

    private BombProjectileController _bomb = null!;
    private bool _exploded;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    public void OnClientHitTarget() => Explode(Transform.Position);

    public void OnServerHitTarget(Vector3 position, uint hitNetId) => Explode(position);

    public void OnServerMissedTarget() => Explode(Transform.Position);

    protected override void AwakeCallback()
    {
        _bomb = GetComponent<BombProjectileController>()!;
        _bomb.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = Core.SceneObjectFactory.Instantiate<ProjectileRenderer>("BombProjectile");
        Renderer.Setup(_bomb.BombProjectileProperties.Origin, _bomb.BombProjectileProperties.Dir);
    }

    private void Explode(Vector3 place)
    {
        if (_exploded || !Renderer.Exists())
            return;

        _exploded = true;
        Renderer.ShowHit(place);
        Renderer.Hide();
    }
}
