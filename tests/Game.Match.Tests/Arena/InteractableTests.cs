/*
 * Triggers a signpost on a client and checks that it answers a second hit only once its repeat
 * delay is over.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Arena;
using Game.Match.Tests.Health;

namespace Game.Match.Tests.Arena;

public sealed class InteractableTests
{
    /// <summary>
    /// The half second of repeatDelay is 10 ticks, so 3 ticks are too few for a second reaction and
    /// 12 are enough.
    /// </summary>
    private const string Things = """
        <Template name="Signpost" layer="Obstacle"><NetworkIdentity/><BoxCollider/><ArenaInteractableController repeatDelay="0.5" disableObject="#board"/><Object id="board"/></Template>
        """;

    [Theory]
    [InlineData(3, false)]
    [InlineData(12, true)]
    public void A_thing_reacts_again_only_after_a_while(int ticks, bool reacts)
    {
        using var world = new HealthWorld(clients: 1, more: Things);
        var sign = world.Match.Spawn<NetworkIdentity>("Signpost", position: new Vector3(1, 0, 0));
        world.Match.Ticks(2);
        world.Match.Clients[0].Run(() =>
        {
            var thing = world.Match.Clients[0].Runtime.Scenes.FindAll<ArenaInteractableController>().Single();
            // The sign at x = 1 lies within the radius of 2, so it reacts and switches its board
            // off.
            ArenaInteractableController.TriggerAround(Vector3.Zero, 2);
            var board = thing.Transform.GetChild(0).SceneObject;
            Assert.False(board.ActiveSelf);
            // The board is switched on by hand, so that a second reaction can be seen.
            board.SetActive(true);
            world.Match.Ticks(ticks);
            thing.OnReceiveHit(default);
            Assert.Equal(reacts, !board.ActiveSelf);
            Assert.False(thing.CanDodge());
        });
        Assert.True(sign.Exists());
    }
}
