using System.Numerics;
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Weapons;

namespace Game.Match.Tests.Abilities;

/// <summary>The animals' specials as players have them: from the button to what everybody sees.</summary>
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
        world.Ticks(40);

        Assert.True(Use(player, fox));
        Assert.False(Use(player, fox));
        world.Ticks(10);
        Assert.InRange(fox.Transform.Position.X, 3, 7);
        world.Ticks(50);
        Assert.InRange(fox.Transform.Position.X, 8, 11);
        Assert.All(world.Sides, side => side.Run(() =>
        {
            var seen = side.Find(fox);
            Assert.Equal(fox.Transform.Position.X, seen.Transform.Position.X, 0.2f);
            Assert.False(seen.InventoryController!.IsInventoryLocked);
        }));
        Assert.False(world.Server.Run(() => fox.InventoryController!.CanUseSkill(Special)));
        Assert.Empty(world.Errors);
    }

    [Fact]
    public void The_frog_leaps_among_its_enemies_and_hurts_those_who_are_near()
    {
        using var world = Open(host: false);
        var frog = world.SpawnPlayer<AbilitySystem>("FrogController", world.Clients[0]);
        var near = Spawn(world, new Vector3(8, 0, 2));
        var far = Spawn(world, new Vector3(8, 0, 9));
        world.Ticks(40);

        Assert.True(Use(world.Clients[0], frog));
        world.Ticks(40);
        Assert.InRange(frog.Transform.Position.X, 6, 9);
        Assert.Equal([true, false, false], new[] { near, far, frog.HealthController! }.Select(static health => health.CurrentHealth < health.MaxHealth));
        Assert.InRange(near.Transform.Position.Z, 3, 6);
        Assert.Equal(9, far.Transform.Position.Z, 0.01f);
        Assert.Empty(world.Errors);
    }

    [Fact]
    public void The_lion_roars_at_those_ahead_and_slows_them_down()
    {
        using var world = Open(host: false);
        var lion = world.SpawnPlayer<AbilitySystem>("LionController", world.Clients[0]);
        HealthController[] foxes = [Spawn(world, new Vector3(5, 0, 2)), Spawn(world, new Vector3(-3, 0, 0)), Spawn(world, new Vector3(12, 0, 0))];
        world.Ticks(40);
        var speed = SpeedOf(0);

        Assert.True(Use(world.Clients[0], lion));
        world.Ticks(15);
        Assert.Equal([true, false, false], foxes.Select(static fox => fox.CurrentHealth < fox.MaxHealth));
        Assert.Equal([true, false, false], foxes.Select((_, fox) => SpeedOf(fox) < 0.9f * speed));
        world.Ticks(30);
        Assert.Equal(speed, SpeedOf(0));
        Assert.Empty(world.Errors);

        float SpeedOf(int fox) => world.Server.Run(() => foxes[fox].GetComponent<MovementController>()!.Speed);
    }

    [Fact]
    public void The_owl_strikes_those_on_its_way_and_feeds_on_it()
    {
        using var world = Open(host: false);
        world.Register("OwlController");
        var owl = world.SpawnPlayer<AbilitySystem>("OwlController", world.Clients[0]);
        HealthController[] foxes = [Spawn(world, new Vector3(4, 0, 1)), Spawn(world, new Vector3(4, 0, 6))];
        world.Ticks(40);
        var health = owl.HealthController!;
        world.Server.Run(() => health.TakeDamage(1000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        var hurt = health.CurrentHealth;

        Assert.True(Use(world.Clients[0], owl));
        world.Ticks(40);
        Assert.InRange(owl.Transform.Position.X, 6, 11);
        Assert.Equal([true, false], foxes.Select(static fox => fox.CurrentHealth < fox.MaxHealth));
        Assert.Equal(hurt + 220, health.CurrentHealth);
        Assert.Empty(world.Errors);
    }

    [Fact]
    public void The_elephant_draws_those_ahead_near()
    {
        using var world = Open(host: false);
        world.Register("ElephantController");
        var elephant = world.SpawnPlayer<AbilitySystem>("ElephantController", world.Clients[0]);
        var (ahead, behind) = (Spawn(world, new Vector3(8, 0, 0)), Spawn(world, new Vector3(-5, 0, 0)));
        world.Ticks(40);

        Assert.True(Use(world.Clients[0], elephant));
        world.Ticks(30);
        Assert.InRange(ahead.Transform.Position.X, 2, 5);
        Assert.Equal(-5, behind.Transform.Position.X, 0.01f);
        Assert.Empty(world.Errors);
    }

    /// <summary>A weapon that is an ability of its animal.</summary>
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
        world.Server.Run(() =>
        {
            var gun = GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.Find(static skill => skill.Category == SkillCategory.Gun)!;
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
        world.Ticks(12, () => most = Math.Max(most, world.Clients[1].Run(static () => Runtime.Current.Scenes.FindAll<ProjectileController>().Length)));
        Assert.Equal(5, most);
        Assert.All(world.Sides, side => Assert.InRange(side.Find(elephant).Transform.Position.X, -2, -0.2f));
        Assert.Empty(world.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_penguin_is_fast_until_its_slide_ends(bool cancels)
    {
        using var world = Open(host: false);
        world.Register("PenguinController");
        var player = world.Clients[0];
        var penguin = world.SpawnPlayer<AbilitySystem>("PenguinController", player);
        world.Ticks(40);
        var speed = Speed();

        Assert.True(Use(player, penguin));
        world.Ticks(20);
        Assert.True(Speed() > 1.2f * speed);
        if (cancels)
            player.Run(() => player.Find(penguin).GetComponent<GameInputController>()!.AddInput(new CancelSkillGameInput(Special), sendToServer: true, serverValidation: false));

        world.Ticks(10);
        Assert.Equal(cancels, Speed() == speed);
        world.Ticks(40);
        Assert.Equal(speed, Speed());
        Assert.All(world.Sides, side => side.Run(() => Assert.False(side.Find(penguin).InventoryController!.IsInventoryLocked)));
        Assert.Empty(world.Errors);

        float Speed() => world.Server.Run(() => penguin.MovementController!.Speed);
    }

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

    private static bool Use(MatchSide player, AbilitySystem abilities) => player.Run(() => player.Find(abilities).GetComponent<GameInputController>()!.AddInput(
        new SpecialGameInput(Special, player.Tick + GameConstants.InputDelay, 0, Vector2.UnitX), sendToServer: true, serverValidation: false));
}
