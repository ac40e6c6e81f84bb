using System.Numerics;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Weapons;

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
            bomb.Strike();
            Assert.DoesNotContain(bomb.Transform.Children, static part => part.SceneObject.ActiveSelf);

            factory.Destroy("TimeBombRenderer", bomb);
            Assert.Same(bomb, Throw(factory));
            Assert.All(bomb.Transform.Children, static part => Assert.True(part.SceneObject.ActiveInHierarchy));
            return bomb;
        });
    }

    private static ThrownRenderer Throw(SceneObjectFactory factory)
    {
        var bomb = factory.Instantiate<ThrownRenderer>("TimeBombRenderer");
        bomb.Setup(Vector2.Zero, Vector2.One, Vector2.One, radius: 3, spawnTick: 0, impactTick: 20, isFriendly: false);
        return bomb;
    }
}
