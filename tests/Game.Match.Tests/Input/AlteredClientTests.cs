using System.Numerics;
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Inventory;

namespace Game.Match.Tests.Input;

/// <summary>What a client can reach that sends what it likes.</summary>
public sealed class AlteredClientTests
{
    private const InventorySlotType Special = InventorySlotType.Special;
    private const InventorySlotType Bomb = InventorySlotType.SecondWeapon;

    [Fact]
    public void A_weapon_fires_once_a_cooldown_however_many_shots_are_ordered()
    {
        using var world = OpenFighters();
        var cooldown = world.OnServer(static fighter => fighter.GetCooldownTicks(Bomb));
        Send(world.Match.Clients[0], (tick, to) => new ShootGameInput(Bomb, tick, 0, Vector2.UnitX).Serialize(to));
        world.Match.Ticks(4);
        Send(world.Match.Clients[0], (tick, to) =>
        {
            for (var i = 0; i < 20; i++)
                new BufferInput(Bomb, cooldown + 4, tick, 0, Vector2.UnitX).Serialize(to);
        });
        world.Match.Ticks(cooldown + 10);
        Assert.Equal(2, Shots());

        for (var i = 0; i < 3 * cooldown; i++)
        {
            var wait = world.OnServer(static fighter => fighter.RemainingTimeToUseSkill(Bomb));
            Send(world.Match.Clients[0], (tick, to) =>
            {
                new ShootGameInput(Bomb, tick, 0, Vector2.UnitX).Serialize(to);
                new BufferInput(Bomb, wait + 4, tick, 0, Vector2.UnitX).Serialize(to);
            });
            world.Match.Ticks(1);
        }

        Assert.InRange(Shots(), 4, 6);

        int Shots() => world.OnServer(static fighter => fighter.GetComponent<Witness>()!.Heard.Count(static heard => heard == "shoots Bomb"));
    }

    [Fact]
    public void A_special_goes_no_farther_and_began_no_earlier_than_a_stick_and_a_network_allow()
    {
        using var world = new MatchWorld(clients: 1);
        world.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        world.Register("FoxController");
        world.Register("MovementSync");
        world.Spawn<MovementSyncController>("MovementSync");
        var fox = world.SpawnPlayer<AbilitySystem>("FoxController", world.Clients[0]);
        world.Ticks(40);
        var uses = world.Server.Run(() => fox.SceneObject.AddComponent<UseWitness>());

        Send(world.Clients[0], (tick, to) => new SpecialGameInput(Special, tick - 30, 0, 300 * Vector2.UnitX).Serialize(to));
        world.Ticks(60);
        Assert.InRange(fox.Transform.Position.X, 4, 6);
        Assert.InRange(Assert.Single(uses.TicksLate), 0, 8);
    }

    [Fact]
    public void Ordering_ahead_does_not_keep_the_server_busy()
    {
        using var world = OpenFighters();
        Send(world.Match.Clients[0], (_, to) =>
        {
            for (var i = 0; i < 2000; i++)
                new AimHideGameInput((short)(i % 2 == 0 ? 150 : short.MaxValue)).Serialize(to);
        });
        world.Match.Ticks(400);
        Assert.InRange(world.OnServer(static fighter => fighter.GetComponent<Witness>()!.Heard.Count(static heard => heard == "rests")), 1, 100);
    }

    [Fact]
    public void Whoever_is_stunned_cannot_heal_by_naming_a_later_tick()
    {
        using var world = OpenFighters();
        world.Add("Bandage");
        world.Match.Ticks(3);
        world.OnServer(static fighter =>
        {
            fighter.GetComponent<HealthController>()!.TakeDamage(500, attackerObj: null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: false, isCritical: false);
            fighter.LockInventory(LockOrigin.Stun, 20, GameCore.Tick);
        });
        Heal();
        Assert.True(world.OnServer(static fighter => fighter.HasSkillInSlot(InventorySlotType.FirstMedKit)));

        world.Match.Ticks(20);
        Heal();
        Assert.False(world.OnServer(static fighter => fighter.HasSkillInSlot(InventorySlotType.FirstMedKit)));

        void Heal()
        {
            Send(world.Match.Clients[0], static (tick, to) => new HealGameInput(InventorySlotType.FirstMedKit, tick + 100).Serialize(to));
            world.Match.Ticks(5);
        }
    }

    [Fact]
    public void Only_a_press_of_the_special_starts_it_and_one_that_the_server_confirms_is_spent_once()
    {
        using var world = new MatchWorld(clients: 1, new NetworkConditions { Delay = 0.05 });
        world.Register("FoxController");
        var player = world.Clients[0];
        var fox = world.SpawnPlayer<AbilitySystem>("FoxController", player);
        world.Ticks(40);
        player.Run(() =>
        {
            var inputs = player.Find(fox).GetComponent<GameInputController>()!;
            Assert.False(inputs.AddInput(new SpecialUpGameInput(Vector2.UnitX, GameCore.Tick, 5), sendToServer: true, serverValidation: false));
            Assert.False(inputs.AddInput(new MusicAuraSpecialGameInput(Vector2.UnitX, GameCore.Tick, MusicAuraType.Heal), sendToServer: true, serverValidation: false));
            Assert.True(inputs.AddInput(new SpecialGameInput(Special, GameCore.Tick, 0, Vector2.UnitX), sendToServer: true, serverValidation: true));
        });
        world.Ticks(20);
        Assert.All(world.Sides, side => Assert.Equal(1, side.Run(() => side.Find(fox).InventoryController!.GetSkillUsedId(Special))));
    }

    private static FighterWorld OpenFighters()
    {
        var world = new FighterWorld();
        world.Match.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        world.Match.Register("TimeBombInflictDamageController");
        world.Add("Bomb", SkillRarity.Common);
        world.Match.Ticks(10);
        return world;
    }

    /// <summary>Sends inputs without asking the client's own game.</summary>
    private static void Send(MatchSide client, Action<int, NetworkWriter> write) => client.Run(() =>
    {
        var message = new NetworkWriter();
        write(client.Tick, message);
        client.NetworkClient.Send(new GameInputsMsg(message.WrittenSegment));
    });

    private sealed class UseWitness : GameBehaviour, ISkill
    {
        public List<int> TicksLate { get; } = [];

        public void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick) => TicksLate.Add(GameCore.Tick - tick);
    }
}
