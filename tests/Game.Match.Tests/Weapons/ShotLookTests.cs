using System.Numerics;
using Engine.Rendering;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Weapons;
using Game.Platform.Assets;

namespace Game.Match.Tests.Weapons;

public sealed class ShotLookTests
{
    [Fact]
    public void A_bomb_from_the_pool_shows_again_after_it_went_off()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        world.Server.Run(() =>
        {
            var factory = new SceneObjectFactory(world.Server.Bundle, GameCore.Config);
            factory.LoadRenderObjectPool(new GamePoolConfig { TimeBombRendererCapacity = 1 });
            var bomb = Throw(factory);
            bomb.Strike(isUnique: false);
            Assert.DoesNotContain(bomb.Transform.Children, static part => part.SceneObject.ActiveSelf);

            factory.Destroy("TimeBombRenderer", bomb);
            Assert.Same(bomb, Throw(factory));
            Assert.All(bomb.Transform.Children, static part => Assert.True(part.SceneObject.ActiveInHierarchy));
            return bomb;
        });
    }

    [Fact]
    public void An_arrow_from_the_pool_flies_again_after_it_hit()
    {
        using var world = new MatchWorld(clients: 0, host: true);
        var flying = world.Server.Run(static () => new SceneObject("Flying"));
        var factory = world.Server.Run(static () => new SceneObjectFactory(new ContentAssets(), GameCore.Config));
        world.Server.Run(() => factory.CreatePool<ProjectileRenderer>("BowProjectile", 1));
        var arrow = Shoot();
        Assert.True(IsSeen());
        world.Server.Run(arrow.Hide);
        Assert.False(IsSeen());

        world.Server.Run(() => factory.Destroy("BowProjectile", arrow));
        Assert.Same(arrow, Shoot());
        Assert.True(IsSeen());

        ProjectileRenderer Shoot()
        {
            var shot = world.Server.Run(() => factory.Instantiate<ProjectileRenderer>("BowProjectile", flying.Transform));
            world.Server.Run(() => shot.Setup(Vector2.Zero, Vector2.UnitX));
            flying.Transform.Position = new Vector3(3, 0, 0);
            world.Ticks(1);
            return shot;
        }

        bool IsSeen() => arrow.GetComponentsInChildren<MeshRenderer>().Length > 0;
    }

    private static ThrownRenderer Throw(SceneObjectFactory factory)
    {
        var bomb = factory.Instantiate<ThrownRenderer>("TimeBombRenderer");
        bomb.Setup(Vector2.Zero, Vector2.One, Vector2.One, radius: 3, spawnTick: 0, impactTick: 20, damage: 100, isFriendly: false);
        return bomb;
    }
}
