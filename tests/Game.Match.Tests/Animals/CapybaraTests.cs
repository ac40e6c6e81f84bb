/*
 * Checks the capybara's dive, the stun it causes, and the healing it gets from resting in water.
 * The dive is followed on the server and on the clients' screens, also when it is interrupted in
 * the air. The bath is driven by calling the ILake components directly, so no water is needed in
 * the arena.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class CapybaraTests
{
    [Theory]
    [InlineData(false, "", true)]
    [InlineData(true, "", true)]
    [InlineData(false, "stun", false)]
    [InlineData(false, "death", false)]
    public void It_comes_down_on_those_at_whom_it_aims(bool host, string what, bool strikes)
    {
        using var match = new SpecialMatch("Capybara", host, new Vector3(6, 0, 0), new Vector3(1.5f, 0, 0));
        // The length of the aim sets how far it leaps: 0.66 brings it down near the foe at 6. The
        // one at 1.5 is leapt over and stays unhurt.
        Assert.True(match.Use(new Vector2(0.66f, 0)));
        match.World.Ticks(9);
        match.Suffer(what);
        match.World.Ticks(18);
        Assert.Equal([strikes, false], match.AreHurt);
        if (strikes)
            Assert.InRange(match.Position.X, 5.3f, 6.6f);

        // The clients must see the dive end even if it was broken off, or the animal would stay in
        // the air for them.
        Assert.All(match.World.Clients, side => Assert.Contains("-BombDive 360", match.Shown(side)));
        match.World.Ticks(60);
        match.AssertNothingLeft();
    }

    [Fact]
    public void Whom_it_leaps_over_is_not_pushed_along_on_his_own_screen()
    {
        using var match = SpecialMatch.InTheOpen("Capybara", host: false, static _ => { });
        var victim = match.World.Clients[1];
        var fox = match.Join("FoxController", new Vector3(2.5f, 0, 0), victim);
        match.World.Ticks(10);
        Assert.True(match.Use());
        // The check runs in every tick, on the victim's own client, because a brief push would be
        // gone by the end of the leap.
        match.World.Ticks(14, () => Assert.Equal(2.5f, victim.Find(fox).Transform.Position.X, 0.1f));
        Assert.InRange(match.Position.X, 3, 9);
    }

    /// <summary>Its own stun is a status, and shorter than a lion's.</summary>
    [Fact]
    public void Its_stun_does_not_end_that_of_somebody_else()
    {
        using var match = new SpecialMatch("Capybara");
        match.Suffer("stun");
        // The order matters: the shorter stun comes second, and its end must not lift the first.
        // The last entry seen must therefore still be the start of a stun.
        match.OnServer(() => match.Of<StatusSystem>().Apply(GameCore.Config.Load<StatusBehaviour>("StunStatusBehaviour")!, 3, null, null, EffectType.Stun));
        match.World.Ticks(6);
        Assert.True(match.OnServer(() => match.Of<GameInventoryController>().IsInventoryLocked));
        Assert.All(match.Spectators, side => Assert.Equal("effect +Stun", match.Shown(side)[^1]));
    }

    /// <summary>The capybara must keep still in the water for a moment; after that it may leave.</summary>
    [Fact]
    public void A_bath_does_it_good()
    {
        using var match = new SpecialMatch("Capybara");
        var health = match.Of<HealthController>();
        // The wound of 1500 leaves room for the whole bath, 5 * 90 = 450.
        match.OnServer(() => health.TakeDamage(1500, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        var wounded = health.CurrentHealth;
        match.World.Ticks(60);
        Assert.Equal(wounded, health.CurrentHealth);

        Enter(swims: true);
        match.World.Ticks(25);
        // The run starts the wait afresh: 25 ticks before it and 20 after it bring no healing,
        // though they make 45 together.
        match.Run(Vector2.UnitX, 5);
        match.World.Ticks(20);
        Assert.Equal(wounded, health.CurrentHealth);

        match.World.Ticks(25);
        // Now it has kept still for 45 ticks in a row, and the first 90 arrive.
        Assert.Equal(wounded + 90, health.CurrentHealth);

        Enter(swims: false);
        match.World.Ticks(110);
        // The other four portions come after it has left the water.
        Assert.Equal(wounded + 5 * 90, health.CurrentHealth);

        Enter(swims: true);
        match.World.Ticks(100);
        // A second bath so soon afterwards adds nothing.
        Assert.Equal(wounded + 5 * 90, health.CurrentHealth);

        void Enter(bool swims) => match.OnServer(() =>
        {
            // All the components that react to water are told, so that they agree on whether the
            // animal swims.
            foreach (var swimmer in match.Animal.GetComponents<ILake>())
            {
                if (swims)
                    swimmer.StartSwimming();
                else
                    swimmer.StopSwimming();
            }
        });
    }
}
