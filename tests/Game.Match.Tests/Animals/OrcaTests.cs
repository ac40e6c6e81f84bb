/*
 * Covers the two abilities of the orca in a simulated match. The song is started with the special
 * and must shield the singer, hurt and slow foes nearby, and leave nothing behind whether it runs
 * out or is broken off. The wave is set off by feeding biome changes to BreachController, without
 * any real walking.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class OrcaTests
{
    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "")]
    [InlineData(false, "stun")]
    [InlineData(false, "death")]
    public void Its_song_protects_it_and_wears_others_down_until_it_ends(bool host, string what)
    {
        using var match = new SpecialMatch("Orca", host, new Vector3(4, 0, 0), new Vector3(9, 0, 0));
        // The shield is finite, so the song can use it up. After 45 ticks it must be 0 and the
        // health behind it reduced, which means that the song has dealt more than 500.
        match.OnServer(() => match.Foes[0].SetShield(500, ChangeHealthOrigin.Unknown, infinite: false, skipSound: true, overrideAmount: false));
        Assert.True(match.Use());
        match.World.Ticks(45);
        Assert.Equal(match.Number<int>(NetworkDataType.Shield), match.Of<HealthController>().CurrentShield);
        Assert.Equal(0, match.Foes[0].CurrentShield);
        Assert.Equal([true, false], match.AreHurt);
        Assert.Equal(-3, match.PaceOf(match.Foes[0]));

        match.Suffer(what);
        // A stun or death ends the song early, so 15 ticks are enough. Left alone, it needs up to
        // 70 more to run out.
        match.World.Ticks(what.Length > 0 ? 15 : 70);
        // Health is noted once the song is over. The same value 25 ticks later proves that no
        // damage trickles on.
        var health = match.Foes[0].CurrentHealth;
        Assert.Equal(0, match.PaceOf(match.Foes[0]));
        match.World.Ticks(25);
        Assert.Equal(health, match.Foes[0].CurrentHealth);
        Assert.All(match.World.Clients, side => Assert.Equal(["+Vibrato", "-Vibrato"], match.Shown(side).Where(static shown => shown.EndsWith("Vibrato", StringComparison.Ordinal))));
        // Dash effects are cut out of the text first, because one at the end would hide that the
        // song's own effect was the last to stop.
        Assert.All(match.World.Clients, side => Assert.EndsWith("effect -VibratoEnemy", match.ShownOf(side, match.Foes[0]).Replace(", effect +Dash", "").Replace(", effect -Dash", "")));
        match.AssertNothingLeft();
    }

    /// <summary>Guards can be won over in the middle of the song.</summary>
    [Fact]
    public void Its_song_treats_an_enemy_as_a_friend_from_the_moment_he_is_one()
    {
        using var match = new SpecialMatch("Orca", foes: new Vector3(4, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(30);
        match.MakeFriends();
        match.World.Ticks(100);
        // The order matters: the enemy effect has to stop before the ally effect starts, and each
        // may appear just once.
        Assert.All(match.World.Clients, side => Assert.Equal(
            ["effect +VibratoEnemy", "effect -VibratoEnemy", "effect +VibratoAlly", "effect -VibratoAlly"],
            match.ShownOf(side, match.Foes[0]).Split(", ").Where(static shown => shown.Contains("Vibrato", StringComparison.Ordinal))));
    }

    [Fact]
    public void It_comes_ashore_with_a_wave()
    {
        using var match = new SpecialMatch("Orca", foes: [new Vector3(2.5f, 0, 0), new Vector3(7, 0, 0)]);
        Step(BiomeType.GrassDefault, BiomeType.Water);
        Assert.Equal([false, false], match.AreHurt);

        // Only the step from water to land sets off the wave. It hurts the foe at 2.5, pushes it
        // by more than 1 and leaves the one at 7 alone.
        Step(BiomeType.Water, BiomeType.Sand);
        Assert.Equal([true, false], match.AreHurt);
        Assert.True(match.Foes[0].Transform.Position.X > 3.5f);
        Assert.Equal(6, match.PaceOf(match.Animal));
        Assert.All(match.World.Clients, side => Assert.Contains("passive +Breach", match.Shown(side)));

        var health = match.Foes[0].CurrentHealth;
        // A second landing so soon after the first must do no damage.
        Step(BiomeType.Water, BiomeType.Sand);
        Assert.Equal(health, match.Foes[0].CurrentHealth);
        match.World.Ticks(50);
        match.AssertNothingLeft();

        void Step(BiomeType from, BiomeType to)
        {
            match.OnServer(() => match.Of<BreachController>().OnBiomeChange(from, to));
            match.World.Ticks(10);
        }
    }
}
