/*
 * Follows characters from damage to lying down, revival, death and respawn, and checks
 * invincibility and CantDie along the way. Most tests deal damage through HealthWorld, let ticks
 * pass and compare the state of the HealthController with the text in its Diary. Diary.Read
 * returns only what was noted since the last Read, so the order of the reads matters. Tests with
 * clients also compare the client's copy of a character, which needs some ticks to follow the
 * server.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Tests.Movement;

namespace Game.Match.Tests.Health;

public sealed class LifeTests
{
    /// <summary>
    /// LayerOf looks for a match among these names only, and First throws if a character is on
    /// another layer.
    /// </summary>
    private static readonly string[] Layers = ["Player", "Default", "NoCollision"];

    [Fact]
    public void A_team_falls_when_nobody_is_left_to_help()
    {
        using var world = new HealthWorld();
        var (first, second) = (world.Spawn(), world.Spawn());
        world.Team(2, first, second);
        // The second member still stands, so the first goes down instead of dying.
        world.Hurt(first, 100);
        world.Match.Ticks(20);
        Assert.Equal((true, false, "lost 100+0, down"), (first.IsOnGround, first.IsReallyDead(), first.GetComponent<Diary>()!.Read()));
        Assert.Equal(0.975f, first.GetComponent<Engine.Physics.CapsuleCollider>()!.Radius, 0.0001f);

        // Only a revival heals a player who is down.
        world.Server.Run(() => first.HealPercent(100, ChangeHealthOrigin.HealConsumable, force: false));
        // The empty text shows that the refused healing left no note either.
        Assert.Equal((0, ""), (first.CurrentHealth, first.GetComponent<Diary>()!.Read()));

        // The revived player gets as much health as the helper has, within limits.
        world.Hurt(second, 70);
        // The helper has 100 - 70 = 30 points left, so the revived player gets 30. The collider
        // also goes back from radius 0.975 to 0.5.
        world.Server.Run(() => first.Revive(second.SceneObject));
        Assert.Equal((30, "revived", 0.5f), (first.CurrentHealth, first.GetComponent<Diary>()!.Read(), first.GetComponent<Engine.Physics.CapsuleCollider>()!.Radius));

        world.Hurt(first, 100);
        // With the first already down, this takes the last one who could help, and then both are
        // dead.
        world.Hurt(second, 100);
        world.Match.Ticks(9);
        Assert.True(first.IsReallyDead() && second.IsReallyDead());
    }

    [Theory]
    [InlineData("guard_bow", 10, true)]
    [InlineData("cat", 0, true)]
    [InlineData("cat", 10, false)]
    public void Guards_and_those_whom_nobody_may_revive_die_at_once(string key, float seconds, bool dies)
    {
        using var world = new HealthWorld(clients: 1, rules: rules => rules.MaxOnGroundTimeInSeconds = seconds);
        // A team mate stands by in each case, so a death at once comes from the key or from the
        // time limit of 0, not from a lack of helpers.
        var (first, second, crate) = (world.Spawn(key: key), world.Spawn(), world.Spawn("Crate"));
        world.Team(2, first, second);
        world.Hurt(first, 100);
        Assert.Equal(dies, first.IsReallyDead());
        Assert.True(world.Hurt(crate, 40));

        world.Match.Ticks(5);
        var client = world.Match.Clients[0];
        // Heard is searched instead of Read. A character who died at once must never have been
        // reported as down to the client.
        Assert.Equal(dies, !client.Find(first).GetComponent<Diary>()!.Heard.Contains("down"));
        Assert.Equal(crate.Layer, client.Find(crate).Layer);
    }

    [Fact]
    public void A_minion_kills_for_its_owner()
    {
        using var world = new HealthWorld();
        var (owner, minion, target) = (world.Spawn(), world.Spawn(), world.Spawn());
        var player = minion.GetComponent<PlayerController>()!;
        // Both values are set before the damage, as they make the kill count for the owner: the
        // owner's Diary gets the notes, and the origin of the death becomes DamageMinion.
        world.Server.Run(() => (player.IsBot, player.ParentNetId) = (true, owner.NetId));
        world.Hurt(target, 100, minion);
        Assert.Equal("hurt 100/100, felled", owner.GetComponent<Diary>()!.Read());
        Assert.Equal("lost 100+0, died of DamageMinion", target.GetComponent<Diary>()!.Read());
    }

    [Fact]
    public void Some_matches_bring_players_back()
    {
        // The delays are short so that the test can look at three moments: after 5 ticks the
        // target still waits, after 10 it is back and invincible, and after 15 the invincibility
        // is over.
        using var world = new HealthWorld(clients: 1, rules: static rules =>
        {
            rules.ShouldRespawn = true;
            rules.RespawnDelayInSeconds = 0.5f;
            rules.RespawnInvincibilityInSeconds = 0.2f;
        });
        var (attacker, target) = (world.Spawn(), world.Spawn());
        var seen = world.Match.Clients[0].Find(target);
        world.Hurt(target, 100, attacker);
        Assert.Equal("hurt 100/100, felled", attacker.GetComponent<Diary>()!.Read());
        world.Server.Run(() => target.ScheduleRespawn(500));
        world.Match.Ticks(5);
        // While waiting, the target is on the layer NoCollision on both the server and the client,
        // yet does not count as really dead.
        Assert.Equal(("NoCollision", "NoCollision", false), (LayerOf(target), LayerOf(seen), target.IsReallyDead()));

        world.Match.Ticks(5);
        Assert.Equal(("Player", true), (LayerOf(target), target.Invincible));
        world.Server.Run(() => target.Revive(null));
        Assert.Equal(100, target.CurrentHealth);

        world.Match.Ticks(5);
        Assert.Equal(("Player", 100, false), (LayerOf(seen), seen.CurrentHealth, target.Invincible));

        // Runs on the server even for a client's character: the names are looked up in the
        // server's runtime, and only the layer value is taken from the character.
        string LayerOf(HealthController who) => world.Server.Run(() => Layers.First(layer => Runtime.Current.Get<LayerNames>().Find(layer) == who.Layer));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_dead_stay_where_they_fell_whatever_their_player_does(bool host)
    {
        using var match = new MovementMatch(players: 2, host: host);
        var fallen = match.Characters[0].GetComponent<HealthController>()!;
        // The character is already walking when it is killed, so movement left over from before
        // the death would show as well.
        match.Steer(0, Vector2.UnitY);
        match.World.Ticks(20);
        match.World.Server.Run(() => fallen.TakeDamage(9999, match.Characters[1].SceneObject, ChangeHealthOrigin.DamageBow, false, false));
        match.World.Ticks(2);
        // Read two ticks after the death; from here on the place must not change at all.
        var place = fallen.Transform.Position;
        // The input has to be set on the side that owns the character: the server itself if it
        // hosts, otherwise the first client.
        var owner = host ? match.World.Server : match.World.Clients[0];
        var input = owner.Find(fallen).GetComponent<GameInputController>()!;
        // Input is meant for a tick that lies InputDelay ahead, so it is written anew while the
        // ticks run, each time for a later tick.
        match.World.Ticks(20, () => input.MoveInputState = new MoveGameInput(Vector2.UnitX, owner.Tick + GameConstants.InputDelay));

        Assert.Equal(place, fallen.Transform.Position);
        Assert.All(match.World.Sides, side => Assert.True(side.Run(side.Find(fallen).IsReallyDead)));
    }

    [Fact]
    public void Invincibility_lasts_until_all_have_taken_it_back()
    {
        using var world = new HealthWorld();
        var hero = world.Spawn();
        var seen = new List<bool>();
        // The calls are counted: the count goes 1, 2, 1, 0, 0, 1. The third false finds nothing to
        // take back and must not push the count below zero, or the last true would have no effect.
        foreach (var invincible in new[] { true, true, false, false, false, true })
        {
            hero.SetInvincible(invincible);
            seen.Add(hero.Invincible);
        }

        Assert.Equal([true, true, true, false, false, true], seen);
    }

    [Fact]
    public void Who_cannot_die_keeps_the_last_point()
    {
        using var world = new HealthWorld();
        var hero = world.Spawn();
        var warned = 0;
        hero.OnWillDie += () => warned++;
        hero.CantDie = true;
        // 500 is far more than the health, yet 1 point stays. Calling DoOnDieLogic directly
        // afterwards does not kill either, and OnWillDie is raised once over both steps.
        world.Hurt(hero, 500);
        world.Server.Run(hero.DoOnDieLogic);
        Assert.Equal((1, 1, false), (hero.CurrentHealth, warned, hero.IsReallyDead()));
    }
}
