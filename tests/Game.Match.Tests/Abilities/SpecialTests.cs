/*
 * Plays the specials and a cannon in a simulated match of one server and two clients. Each test
 * opens a world, spawns an animal for a player, lets ticks pass until every side knows it, and
 * feeds an input to that player's own copy of the animal. More ticks then carry the input to the
 * server and its effects back, and the test checks positions on the server or on every side. The
 * host rows let the server's side play instead of the first client, so the same result is expected
 * with and without the network between player and server.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Match.Tests.Simulation;

namespace Game.Match.Tests.Abilities;

/// <summary>The animals' specials in a match, from the player's button to what all clients see.</summary>
public sealed class SpecialTests
{
    private const InventorySlotType Special = InventorySlotType.Special;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_fox_dashes_twice_for_everybody_and_then_has_to_wait(bool host)
    {
        using var world = Open(host);
        var player = host ? world.Server : world.Clients[0];
        var fox = world.SpawnPlayer<AbilitySystem>("FoxController", player);
        // The spawn has to cross the delayed line first, because Use looks the fox up on the
        // player's own side.
        world.Ticks(40);

        Assert.True(Use(player, fox));
        world.Ticks(25);
        Assert.InRange(fox.Transform.Position.X, 4, 6);
        Assert.True(Use(player, fox));
        world.Ticks(25);
        // Both ranges are measured along the world's X axis, so this one holds the two dashes
        // together: roughly 5 for the first and 5 more for the second.
        Assert.InRange(fox.Transform.Position.X, 8, 11);
        // Each side is asked for its own copy of the fox, which may lag 0.2 behind the server's
        // and must have its inventory unlocked once the dash is over.
        Assert.All(world.Sides, side => side.Run(() =>
        {
            var seen = side.Find(fox);
            Assert.Equal(fox.Transform.Position.X, seen.Transform.Position.X, 0.2f);
            Assert.False(seen.InventoryController!.IsInventoryLocked);
        }));
        // Two uses spend what the fox has, so the server refuses a third one here.
        Assert.False(world.Server.Run(() => fox.InventoryController!.CanUseSkill(Special)));
    }

    [Fact]
    public void The_elephant_draws_those_ahead_near()
    {
        using var world = Open(host: false);
        world.Register("ElephantController");
        var elephant = world.SpawnPlayer<AbilitySystem>("ElephantController", world.Clients[0]);
        // The elephant aims along X, so the frog at 8 stands in front of it and the one at -5
        // stands at its back.
        var (ahead, behind) = (Spawn(world, new Vector3(8, 0, 0)), Spawn(world, new Vector3(-5, 0, 0)));
        world.Ticks(40);

        Assert.True(Use(world.Clients[0], elephant));
        world.Ticks(50);
        // The pull has to end short of the elephant: the frog comes from 8 to somewhere between 2
        // and 5, while the other may not move by more than 0.01.
        Assert.InRange(ahead.Transform.Position.X, 2, 5);
        Assert.Equal(-5, behind.Transform.Position.X, 0.01f);
    }

    /// <summary>The elephant's weapon is an ability graph.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_elephants_cannon_fires_a_fan_and_pushes_back(bool host)
    {
        using var world = Open(host);
        world.Register("ElephantController");
        world.Register("ProjectileController");
        var player = host ? world.Server : world.Clients[0];
        var elephant = world.SpawnPlayer<AbilitySystem>("ElephantController", player);
        world.Ticks(40);
        foreach (var side in world.Sides)
        {
            side.Run(() =>
            {
                // The fan must not hit the elephant's own team.
                var referee = new SceneObject("Referee").AddComponent<Whistle>();
                referee.At = MatchState.Running;
                // Every side gets a referee of its own that knows the elephant by its net id,
                // since clients look at teams too and not only the server.
                side.Core.RefereeHolder.MatchReferee = referee;
                referee.TeamManager.AddPlayer("elephant", elephant.NetId);
            });
        }

        world.Server.Run(() =>
        {
            var gun = GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.Find(static skill => skill.Category == SkillCategory.Gun)!;
            // Only the server hands out the gun. The ticks that follow bring it to the player,
            // whose own inventory is then asked for the slot it landed in.
            Assert.True(elephant.InventoryController!.AddSkill(gun.GetSkillProfile(SkillRarity.Uncommon)!, out _));
        });
        world.Ticks(10);

        Assert.True(player.Run(() =>
        {
            var own = player.Find(elephant);
            var slot = own.InventoryController!.GetAnySkillProfile(SkillCategory.Gun)!.Value.Slot;
            return own.GetComponent<GameInputController>()!.AddInput(new ShootGameInput(slot, player.Tick, 0, Vector2.UnitX), sendToServer: true, serverValidation: false);
        }));
        var most = 0;
        // The count is taken during the ticks and its peak is kept, because projectiles come and
        // go. The second client is never the shooter, so its count shows what reaches an onlooker.
        world.Ticks(12, () => most = Math.Max(most, world.Clients[1].Run(static () => Runtime.Current.Scenes.FindAll<ProjectileController>().Length)));
        Assert.Equal(5, most);
        // The shot goes towards positive X, so the recoil must leave the elephant at a negative X
        // on every side.
        Assert.All(world.Sides, side => Assert.InRange(side.Find(elephant).Transform.Position.X, -2, -0.2f));
    }

    /// <summary>
    /// The input handler has to be registered before a player sends anything, and a controller has
    /// to be registered by name before it is spawned. Tests add the names that only they use. The
    /// caller disposes the world.
    /// </summary>
    private static MatchWorld Open(bool host)
    {
        var world = new MatchWorld(clients: 2, new NetworkConditions { Delay = 0.04 }, host);
        world.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        world.Register("FoxController");
        world.Register("FrogController");
        world.Register("LionController");
        world.Register("MovementSync");
        world.Spawn<MovementSyncController>("MovementSync");
        return world;
    }

    private static HealthController Spawn(MatchWorld world, Vector3 position) => world.Spawn<HealthController>("FrogController", position: position);

    /// <summary>
    /// Runs on the player's side with that side's copy of the animal, and returns whether the input
    /// was accepted there. The input is dated InputDelay ticks ahead of the player's clock and aims
    /// along X.
    /// </summary>
    private static bool Use(MatchSide player, AbilitySystem abilities) => player.Run(() => player.Find(abilities).GetComponent<GameInputController>()!.AddInput(
        new SpecialGameInput(Special, player.Tick + GameConstants.InputDelay, 0, Vector2.UnitX), sendToServer: true, serverValidation: false));
}
