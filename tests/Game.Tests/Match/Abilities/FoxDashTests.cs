/*
 * Plays one dash through a simulated match with a server, two clients and a network delay. The
 * input is added on the player's own side, travels to the server, and the resulting movement has
 * to reach every side. The test runs once with a client as the player and once with the host.
 */
using System.Numerics;
using Engine;
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Characters;
using Game.Match.Core;
using Game.Match.Input;

namespace Game.Tests.Match.Abilities;

/// <summary>The fox's special as players have it: from the button to what everybody sees.</summary>
public sealed class FoxDashTests
{
    private const InventorySlotType Special = InventorySlotType.Special;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_fox_dashes_twice_for_everybody_and_then_has_to_wait(bool host)
    {
        using var world = new MatchWorld(clients: 2, new NetworkConditions { Delay = 0.04 }, host);
        world.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        world.Register("FoxController");
        world.Register("MovementSync");
        world.Spawn<MovementSyncController>("MovementSync");
        var player = host ? world.Server : world.Clients[0];
        var fox = world.SpawnPlayer<AbilitySystem>("FoxController", player);
        // The spawned fox has to reach the player's side before it can be looked up there.
        world.Ticks(40);

        player.Run(() =>
        {
            var input = player.Find(fox).GetComponent<GameInputController>()!;
            Assert.True(input.AddInput(Dash(player), sendToServer: true, serverValidation: false));
            // The first press already claims the special, so a second one in the same tick is
            // refused.
            Assert.False(input.AddInput(Dash(player), sendToServer: true, serverValidation: false));
        });

        world.Ticks(10);
        Assert.InRange(fox.Transform.Position.X, 3, 5);
        world.Ticks(50);
        // One press carries the fox through both dashes: about 4 units after 10 ticks, about twice
        // that after 60.
        Assert.InRange(fox.Transform.Position.X, 8, 11);
        Assert.All(world.Sides, side => Assert.Equal(fox.Transform.Position.X, side.Run(() => side.Find(fox)).Transform.Position.X, 0.2f));
        Assert.All(world.Sides, side => Assert.False(side.Run(() => side.Find(fox).InventoryController!.IsInventoryLocked)));
        // The inventory is unlocked again, but the special itself is still waiting.
        Assert.False(world.Server.Run(() => fox.InventoryController!.CanUseSkill(Special)));
        Assert.Empty(world.Errors);
    }

    private static SpecialGameInput Dash(MatchSide side) => new(Vector2.UnitX, side.Tick + GameConstants.InputDelay, inputDelay: 0, Special);
}
