/*
 * Verifies the Shark's dash and bite, the healing it gains from them, and its sense for wounded
 * prey in the grass. The dash tests use the special and look at the match once the bite should be
 * over, or knock the shark down before it bites. The smell test uses no special: it sets the
 * prey's health and distance and asks its visibility controller whether the shark can see it.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class SharkTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_heals_with_what_it_bites_off(bool host)
    {
        using var match = new SpecialMatch("Shark", host, new Vector3(4, 0, 0), new Vector3(-4, 0, 0));
        var health = match.Of<HealthController>();
        // The shark is wounded first, because at full health there would be no room to heal.
        match.OnServer(() => health.TakeDamage(1000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        var before = health.CurrentHealth;
        Assert.True(match.Use());
        match.World.Ticks(40);
        Assert.Equal([true, false], match.AreHurt);
        Assert.Equal(before + (0.28f * (match.Foes[0].MaxHealth - match.Foes[0].CurrentHealth)), health.CurrentHealth, 1f); // the shark heals by 28 % of the damage
        match.AssertNothingLeft();
    }

    /// <summary>It bites late in its dash, when it has run past a victim that was near.</summary>
    [Fact]
    public void It_looks_ahead_after_its_bite()
    {
        using var match = new SpecialMatch("Shark", host: true, new Vector3(1.2f, 0, 0.1f));
        Assert.True(match.Use());
        match.World.Ticks(40);
        Assert.Equal([true], match.AreHurt);
        // At least 0.7 along X means it faces within about 45 degrees of its dash, not back at the
        // victim it ran past.
        Assert.InRange(match.Of<HealthController>().Transform.Forward.X, 0.7f, 1);
    }

    /// <summary>The shark is locked for the bite, which never comes after a knockout.</summary>
    [Fact]
    public void It_can_move_again_after_it_was_knocked_down_on_its_way()
    {
        // The long time on the ground and the friend made below keep the shark revivable after its
        // knockdown.
        using var match = new SpecialMatch("Shark", host: false, static rules => rules.MaxOnGroundTimeInSeconds = 60, new Vector3(0, 0, 9));
        match.MakeFriends();
        Assert.True(match.Use());
        match.World.Ticks(7);
        // The knockdown tests something only if the dash has already begun, so this guards the
        // timing.
        Assert.True(match.Position.X > 0.1f, "It has not set out.");
        match.Suffer("death");
        match.World.Ticks(20);
        match.OnServer(() => match.Of<HealthController>().Revive(match.Foes[0].SceneObject));
        match.World.Ticks(20);
        match.AssertNothingLeft();
        Assert.All(match.World.Clients, side => Assert.Contains("-DashLifeSteal", match.Shown(side)));
    }

    [Theory]
    [InlineData(1400, 10, true)]
    [InlineData(1401, 10, false)]
    [InlineData(1400, 15, false)]
    public void It_smells_who_is_hurt_in_the_grass(int health, float distance, bool isSeen)
    {
        using var match = new SpecialMatch("Shark", foes: new Vector3(distance, 0, 0));
        match.OnServer(() =>
        {
            var prey = match.Foes[0];
            // The damage is the difference to the wanted health, so the prey is left with exactly
            // that amount. At distance 10 it is seen with 1400 but not with 1401, and with 1400 it
            // is no longer seen at 15.
            prey.TakeDamage(prey.CurrentHealth - health, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        });
        match.World.Ticks(60);
        match.OnServer(() =>
        {
            var hidden = match.Foes[0].GetComponent<VisibilityController>()!;
            // The configuration for hiding in a bush is injected directly, so no bush has to be
            // placed.
            hidden.InjectConfiguration(Runtime.Current.Get<AssetDatabase>().Load<VisibilityConfig>("HidingInBush")!);
            Assert.Equal(isSeen, hidden.IsVisibleBy(match.Of<VisibilityController>()) == VisibilityStatus.Visible);
        });
    }
}
