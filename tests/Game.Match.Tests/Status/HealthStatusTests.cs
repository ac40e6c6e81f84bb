/*
 * Checks how statuses and health act on each other: fire and immunity change what the carrier
 * loses, while death, revival and water end statuses. Each test builds its own StatusWorld from
 * the shared content, acts on the server through Hurt, Heal or OnBiomeChange, and then reads the
 * health or the statuses that are left. Timing matters: immunity is checked at once, but the
 * endings by death, revival and water only after one more tick.
 */
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Status;

namespace Game.Match.Tests.Status;

/// <summary>The effects of statuses on their carrier's health, and of death and revival on the statuses.</summary>
public sealed class HealthStatusTests
{
    private const string Statuses = """
        <DamageOverTimeStatusBehaviour name='Fire' overwriteHigher='true'/>
        <DamageImmunityStatusBehaviour name='Armour'/>
        <TimedStatusBehaviour name='Leash' removeOnSourceDeath='true' stackStrategy='OverwriteSameSource'/>
        <TimedStatusBehaviour name='Life' removeOnPlayerDeath='true'/>
        <TimedStatusBehaviour name='Wound' removeOnAllyRevive='true'/>
        <TimedStatusBehaviour name='Curse' removeOnSelfRevive='true'/>
        <TimedStatusBehaviour name='Soot' removeOnWater='true' waterRemovalLayer='Player'/>
        <TimedStatusBehaviour name='Tar' removeOnWater='true' waterRemovalLayer='Flying'/>
        """;

    /// <summary>The fire lasts for eight ticks, and hurts in every third one. After two ticks, a second fire may be added.</summary>
    [Theory]
    [InlineData(12.5f, 0, 76)]
    [InlineData(13.5f, 0, 72)]
    [InlineData(10, 20, 60)]
    [InlineData(10, 10, 80)]
    [InlineData(10, 5, 80)]
    public void Damage_over_time_keeps_its_rhythm(float damage, float second, int healthLeft)
    {
        using var world = new StatusWorld(Statuses);
        // Eight ticks with a hit in every third one make two hits. The rows with 12.5 and 13.5
        // lose 24 and 28 in all, so each hit is rounded by itself, with halves going to the even
        // number: 12 and 14.
        Burn(damage, ticks: 8);
        world.Match.Ticks(2);
        // Zero stands for no second fire. A stronger one takes over: with 10 and then 20, both
        // hits are at 20 and leave 60. A weaker one is refused: with 10 and then 5, both hits stay
        // at 10 and leave 80, where a takeover would have left 90.
        if (second > 0)
            Burn(second, ticks: 6);

        // Both fires are over eight ticks after the start, the second because of 2 + 6, so ten
        // more ticks outlast them.
        world.Match.Ticks(10);
        Assert.Equal(healthLeft, HealthOf(world.Carrier).CurrentHealth);
        Assert.False(world.Has("Fire"));

        void Burn(float strength, int ticks) =>
            world.Add("Fire", ticks, source: null, EffectType.None, (StatusAttributes.Damage, strength), (StatusAttributes.DamageTick, 3));
    }

    [Fact]
    public void Nothing_hurts_the_immune()
    {
        using var world = new StatusWorld(Statuses);
        world.Add("Armour", ticks: 2);
        // No tick has passed since the status was added, so the immunity must hold from the moment
        // of its application.
        Hurt(world, world.Carrier, 10);
        Assert.Equal(100, HealthOf(world.Carrier).CurrentHealth);
        world.Match.Ticks(2);
        Hurt(world, world.Carrier, 10);
        Assert.Equal(90, HealthOf(world.Carrier).CurrentHealth);
    }

    [Fact]
    public void Only_a_status_with_an_end_ends_with_its_source()
    {
        using var world = new StatusWorld(Statuses);
        world.Add("Leash", ticks: null, world.Carrier.NetId);
        // The sources differ, so OverwriteSameSource keeps both applications. After one tick the
        // 99 are far from used up, so this one can only have gone with the death of its source.
        world.Add("Leash", ticks: 99, world.Other.NetId);
        Hurt(world, world.Other, 100);
        world.Match.Ticks(1);
        var key = world.Match.Server.Run(() => world.Asset<StatusBehaviour>("Leash").BehaviourKey);
        Assert.False(world.Carrier.HasBehaviourActiveBySource(key, world.Other.NetId));
        Assert.True(world.Carrier.HasBehaviourActiveBySource(key, world.Carrier.NetId));
    }

    [Fact]
    public void Death_and_each_kind_of_revival_end_what_they_should()
    {
        using var world = new StatusWorld(Statuses);
        foreach (var status in new[] { "Life", "Wound", "Curse" })
            world.Add(status);

        // The damage equals the template's maxHealth, so it kills.
        Hurt(world, world.Carrier, 100);
        world.Match.Ticks(1);
        Assert.Equal("Wound Curse", Left());
        GetUp(ChangeHealthOrigin.HealRevive);
        Assert.Equal("Curse", Left());
        GetUp(ChangeHealthOrigin.HealReviveOnDeath);
        Assert.Equal("", Left());

        string Left() => string.Join(' ', new[] { "Life", "Wound", "Curse" }.Where(world.Has));

        void GetUp(ChangeHealthOrigin origin)
        {
            // The carrier is not killed again between the two heals, so it is the origin that
            // decides whether Wound or Curse ends.
            world.Match.Server.Run(() => HealthOf(world.Carrier).Heal(10, origin, force: true));
            world.Match.Ticks(1);
        }
    }

    [Fact]
    public void Water_washes_off_what_it_should()
    {
        using var world = new StatusWorld(Statuses);
        world.Add("Soot");
        world.Add("Tar");
        world.Match.Ticks(2);
        Assert.True(world.Has("Soot"));
        // Both statuses can be washed off, but only Soot names the layer that the Carrier template
        // has.
        world.Match.Server.Run(() => world.Carrier.OnBiomeChange(BiomeType.Sand, BiomeType.Water));
        world.Match.Ticks(1);
        Assert.Equal((false, true), (world.Has("Soot"), world.Has("Tar")));
    }

    private static HealthController HealthOf(StatusSystem carrier) => carrier.GetComponent<HealthController>()!;

    private static void Hurt(StatusWorld world, StatusSystem carrier, int damage) => world.Match.Server.Run(() =>
        HealthOf(carrier).TakeDamage(damage, attackerObj: null, ChangeHealthOrigin.DamageBow, bypassInvincibility: false, isCritical: false));
}
