/*
 * Exercises how HealthController applies damage, shields, healing and maximum health, and who gets
 * told about it. Each test builds its own HealthWorld, spawns heroes in it and changes them
 * through world.Hurt or world.Server.Run, so that the changes run on the server side. Events are
 * checked through the Diary on each hero, and its Read empties the list, so an assertion covers
 * only what happened since the previous Read. Tests that look at a client's copy must run
 * Match.Ticks first.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Tests.Health;

public sealed class DamageTests
{
    /// <summary>
    /// Results for a base damage of 100. Differences of 5 and 9 both give 145, so the bonus stops
    /// growing by 5 levels. The weaker side mirrors it by division: 100 / 1.45 is about 69.
    /// </summary>
    [Theory]
    [InlineData(5, 0, 145)]
    [InlineData(9, 0, 145)]
    [InlineData(0, 5, 69)]
    [InlineData(3, 3, 100)]
    [InlineData(1, 0, 112)]
    public void The_higher_level_hits_harder(int attackerLevel, int targetLevel, int damage)
    {
        using var world = new HealthWorld();
        var (attacker, target) = (world.Spawn(level: attackerLevel), world.Spawn(level: targetLevel));
        Assert.Equal(damage, world.Server.Run(() => target.ReduceDeltaLevelDamage(100, attacker.SceneObject, ChangeHealthOrigin.DamageSpecial)));
        // Once the attacker carries a PrestigeController set up with the level difference, the
        // same call returns the plain 100 in each case.
        world.Server.Run(() => attacker.SceneObject.AddComponent<PrestigeController>().Setup(attackerLevel - targetLevel));
        Assert.Equal(100, world.Server.Run(() => target.ReduceDeltaLevelDamage(100, attacker.SceneObject, ChangeHealthOrigin.DamageSpecial)));
    }

    /// <summary>
    /// Armour is subtracted first, then the shield pays, then health. For the armoured hero hit by
    /// 50 with a shield of 40, 50 - 30 = 20 reaches the shield, which keeps 20, and health stays at
    /// 100.
    /// </summary>
    [Theory]
    [InlineData("Hero", 25, 0, 75, 0)]
    [InlineData("Armoured", 25, 0, 75, 0)] // damage below the armour's protection is not reduced
    [InlineData("Armoured", 40, 0, 90, 0)]
    [InlineData("Hero", 50, 40, 90, 0)]
    [InlineData("Armoured", 50, 40, 100, 20)]
    [InlineData("Hero", 500, 40, 0, 0)]
    public void Shields_take_their_part(string template, int damage, int shield, int healthLeft, int shieldLeft)
    {
        using var world = new HealthWorld();
        var target = world.Spawn(template);
        if (shield > 0)
            world.Server.Run(() => target.SetShield(shield, ChangeHealthOrigin.ShieldConsumable, false, false, false));

        // Must run before the hit, as it works from the current shield and health. It counts lost
        // health only and is capped by what is left: 500 damage gives 100, not 460.
        Assert.Equal(100 - healthLeft, world.Server.Run(() => target.CalculateTookDamageWithoutMutations(damage)));
        Assert.True(world.Hurt(target, damage));
        Assert.Equal((healthLeft, shieldLeft), (target.CurrentHealth, target.CurrentShield));
    }

    /// <summary>
    /// The template's _maxShield of 60 is the limit, so 40 + 50 ends at 60. A negative amount takes
    /// shield away but not below zero.
    /// </summary>
    [Fact]
    public void A_shield_grows_to_its_limit_and_is_not_replaced_by_a_weaker_one()
    {
        using var world = new HealthWorld();
        var hero = world.Spawn();
        var diary = hero.GetComponent<Diary>()!;
        Assert.Equal((0, ""), Give(-40, false));
        Assert.Equal((40, ""), Give(40, false));
        Assert.Equal((60, ""), Give(50, false));
        Assert.Equal((60, "shield"), Give(50, false));
        // With overrides set, a weaker shield of 10 leaves the 60 untouched.
        Assert.Equal((60, ""), Give(10, true));
        Assert.Equal((20, ""), Give(-40, false));
        // An overriding shield replaces the 20 instead of adding to it, hence 30 and not 50.
        Assert.Equal((30, ""), Give(30, true));

        (int, string) Give(int amount, bool overrides)
        {
            world.Server.Run(() => hero.SetShield(amount, ChangeHealthOrigin.ShieldConsumable, false, false, overrides));
            return (hero.CurrentShield, diary.Read());
        }
    }

    [Fact]
    public void The_attacker_hears_what_it_did_even_when_that_is_nothing()
    {
        using var world = new HealthWorld();
        var (attacker, target) = (world.Spawn(level: 1), world.Spawn());
        var diary = attacker.GetComponent<Diary>()!;
        Assert.True(world.Hurt(target, 50, attacker));
        // The first number includes the level bonus (50 * 1.12 = 56), the second leaves it out.
        Assert.Equal("hurt 56/50", diary.Read());

        world.Server.Run(() => target.SetInvincible(true));
        // An invincible target makes the hit return false, yet the attacker still gets a report of
        // zeros.
        Assert.False(world.Hurt(target, 50, attacker));
        Assert.Equal("hurt 0/0", diary.Read());

        world.Server.Run(() => target.SetInvincible(false));
        Assert.True(world.Hurt(target, 100, attacker));
        // Only 44 health was left after the first hit, so both numbers are capped at 44. Hitting
        // the dead target again returns false and reports nothing.
        Assert.Equal("hurt 44/44, felled", diary.Read());
        Assert.False(world.Hurt(target, 100, attacker));
        Assert.Equal("", diary.Read());

        var (minion, crate) = (world.Spawn(), world.Spawn("Crate"));
        // A player whose ParentNetId points to another player does not count as felled, and
        // neither does the crate, which has no PlayerController.
        world.Server.Run(() => minion.PlayerController!.ParentNetId = target.NetId);
        world.Hurt(minion, 200, attacker);
        world.Hurt(crate, 200, attacker);
        Assert.DoesNotContain("felled", diary.Read());
    }

    /// <summary>
    /// The bandage heals 80, and the Diary's EffectivenessPercentage of 0.5 halves that to 40. With
    /// CantDie the hero stays at 1 health and keeps the kit. Of the last argument only its being
    /// empty or not matters.
    /// </summary>
    [Theory]
    [InlineData(false, 40, "")]
    [InlineData(true, 1, "5:MedKit")]
    public void A_med_kit_takes_the_place_of_the_last_hit(bool cantDie, int health, string left)
    {
        using var world = new HealthWorld();
        var hero = world.Spawn();
        var inventory = hero.GetComponent<GameInventoryController>()!;
        world.Server.Run(() =>
        {
            hero.CantDie = cantDie;
            Assert.True(inventory.AddSkill(Runtime.Current.Get<AssetDatabase>().Load<SkillObject>("Bandage")!.GetSkillProfile(SkillRarity.None)!, out _));
        });
        Assert.True(world.Hurt(hero, 500));
        Assert.Equal(health, hero.CurrentHealth);
        Assert.Equal(left.Length > 0, world.Server.Run(() => inventory.GetAnySkillProfile(SkillCategory.MedKit)) != null);
    }

    [Fact]
    public void A_maximum_moves_the_health_with_it()
    {
        using var world = new HealthWorld();
        var hero = world.Spawn();
        world.Hurt(hero, 20);
        // Raising the maximum by 50 also adds 50 to the health of 80. Lowering it again merely
        // caps health, so 130 becomes 100 rather than 80.
        Assert.Equal((150, 130), Change(() => hero.ChangeMaxHealth(150, ChangeHealthOrigin.Unknown)));
        Assert.Equal((100, 100), Change(() => hero.ChangeMaxHealth(100, ChangeHealthOrigin.Unknown)));
        // A cut of 90% would leave 10, but the maximum stops at 50.
        Assert.Equal((50, 50), Change(() => hero.IncreaseMaxHealth(-0.9f, ChangeHealthOrigin.SharpScytheReduction)));
        // The reset restores the maximum without healing, whereas ForceSetMaxHealth below fills
        // health completely: 80 becomes 250, not 230.
        Assert.Equal((100, 50), Change(hero.ResetMaxHealth));
        Assert.Equal((100, 80), Change(() => hero.HealPercent(30, ChangeHealthOrigin.HealConsumable, force: false)));
        Assert.Equal((250, 250), Change(() => hero.ForceSetMaxHealth(250)));

        (int, int) Change(Action action)
        {
            world.Server.Run(action);
            return (hero.MaxHealth, hero.CurrentHealth);
        }
    }

    [Fact]
    public void A_second_health_takes_everything_while_it_lasts()
    {
        using var world = new HealthWorld();
        var hero = world.Spawn();
        var second = world.Server.Run(() => hero.SceneObject.AddComponent<SecondaryHealthController>());
        world.Server.Run(() => second.EnableSecondaryHealth(300));
        world.Match.Ticks(2);
        Assert.True(world.Hurt(hero, 200));
        Assert.True(world.Hurt(hero, 200));
        // The second hit meets only 100 of second health, and the excess 100 is dropped instead of
        // reaching the hero. The next hit counts in full.
        Assert.Equal((100, 0, ""), (hero.CurrentHealth, second.CurrentSecondaryHealth, hero.GetComponent<Diary>()!.Read()));
        world.Hurt(hero, 30);
        Assert.Equal(70, hero.CurrentHealth);
    }

    /// <summary>Clients learn of damage from the synchronized state. Only the attacker's client gets a call.</summary>
    [Fact]
    public void Clients_see_health_and_hear_of_its_changes()
    {
        using var world = new HealthWorld(clients: 1);
        var (attacker, target) = (world.Spawn(), world.Spawn());
        var client = world.Match.Clients[0];
        // Find gives the client's own copies of the objects, so these diaries are separate from
        // the server's.
        var (seenAttacker, seen) = (client.Find(attacker), client.Find(target));
        world.Hurt(target, 30, attacker);
        world.Match.Ticks(5);
        Assert.Equal((70, "lost 30+0"), (seen.CurrentHealth, seen.GetComponent<Diary>()!.Read()));
        Assert.Equal("hurt 30/30", seenAttacker.GetComponent<Diary>()!.Read());

        world.Server.Run(() => target.Heal(20, ChangeHealthOrigin.HealingPool, force: false));
        world.Match.Ticks(5);
        Assert.Equal((90, 20, "healed"), (seen.CurrentHealth, seen.ThermalHealthHealed, seen.GetComponent<Diary>()!.Read()));

        world.Hurt(target, 500, attacker);
        world.Match.Ticks(5);
        Assert.True(client.Run(seen.IsReallyDead));
        Assert.Equal("died of DamageSpecial, lost 90+0", seen.GetComponent<Diary>()!.Read());
        // Damage is refused on a client: the call returns false and leaves a log entry.
        Assert.False(client.Run(() => seen.TakeDamage(1, null, ChangeHealthOrigin.Unknown, false, false)));
        Assert.Contains(client.Log, static entry => entry.Text.EndsWith("called on client", StringComparison.Ordinal));
    }

    /// <summary>
    /// On a host the same object serves server and client, so an event raised on both paths would
    /// show up twice in its diary.
    /// </summary>
    [Fact]
    public void A_host_hears_everything_once()
    {
        using var world = new HealthWorld(host: true);
        var (attacker, target) = (world.Spawn(), world.Spawn());
        var (did, suffered) = (attacker.GetComponent<Diary>()!, target.GetComponent<Diary>()!);
        world.Server.Run(() => target.SetShield(20, ChangeHealthOrigin.ShieldConsumable, false, false, false));
        world.Hurt(target, 50, attacker);
        world.Server.Run(() => target.Heal(10, ChangeHealthOrigin.HealConsumable, force: false));
        world.Match.Ticks(5);
        Assert.Equal(("hurt 50/50", "shield, lost 30+20, healed"), (did.Read(), suffered.Read()));

        // Health is 100 - 30 + 10 = 80 by now, so this hit kills exactly.
        world.Hurt(target, 80, attacker);
        world.Match.Ticks(5);
        Assert.Equal(("hurt 80/80, felled", "lost 80+0, died of DamageSpecial"), (did.Read(), suffered.Read()));
        Assert.True(world.Server.Run(target.IsReallyDead));
    }
}
