/*
 * Checks the buffalo's charge: it catches the first enemy in its way, tosses him behind itself,
 * and lets go of him if it is stopped. The tests step the match to a chosen moment, interrupt or
 * reuse the special there, and then wait long enough for everything to settle. Witness counts the
 * starts and ends of the special on the server.
 */
using System.Numerics;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class BuffaloTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_tosses_the_first_enemy_over_its_head(bool host)
    {
        using var match = new SpecialMatch("Buffalo", host, new Vector3(4, 0, 0), new Vector3(8, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(22);
        // The second foe stands further along the same line, so he shows that the charge ends with
        // the first.
        Assert.Equal([true, false], match.AreHurt);
        var horns = match.Position.X;
        match.World.Ticks(50);
        // The buffalo's place is read after the hit. A foe with a smaller X than that has gone
        // over its head, as the charge runs along X.
        Assert.True(match.Foes[0].Transform.Position.X < horns, $"{match.Foes[0].Transform.Position} is still ahead of {horns}");
        match.AssertNothingLeft();
        Assert.All(match.World.Clients, side => Assert.Contains("BuffaloThrust", match.ShownOf(side, match.Foes[0])));
    }

    /// <summary>A player who hangs on the buffalo's horns can be saved by a friend who stuns it.</summary>
    [Fact]
    public void It_tosses_nobody_once_it_is_stunned()
    {
        using var match = new SpecialMatch("Buffalo", foes: new Vector3(4, 0, 0));
        Assert.True(match.Use());
        // Single ticks stop the wait right after the catch, before the toss; a fixed number might
        // miss that moment.
        for (var i = 0; i < 30 && !match.AreHurt.First(); i++)
            match.World.Ticks(1);

        Assert.Equal([true], match.AreHurt);
        match.Suffer("stun");
        match.World.Ticks(60);
        // He may be pushed by up to 1 unit, but a toss would carry him further.
        Assert.InRange(Vector3.Distance(match.Foes[0].Transform.Position, new Vector3(4, 0, 0)), 0, 1);
        match.AssertNothingLeft();
    }

    /// <summary>This happens in matches without cooldowns.</summary>
    [Fact]
    public void It_can_charge_again_before_it_has_recovered()
    {
        using var match = new SpecialMatch("Buffalo", foes: new Vector3(4, 0, 0));
        var witness = match.OnServer(() => match.Animal.SceneObject.AddComponent<Witness>());
        Assert.True(match.Use());
        for (var i = 0; i < 30 && !match.AreHurt.First(); i++)
            match.World.Ticks(1);

        match.LetItBeReady();
        var isCharging = false;
        // The special may not be accepted at once, so it is tried again for up to five ticks.
        for (var i = 0; i < 5 && !isCharging; i++)
        {
            match.World.Ticks(1);
            isCharging = match.Use();
        }

        Assert.True(isCharging);
        match.World.Ticks(100);
        match.AssertNothingLeft();
        // Two starts need two ends: the second charge must not swallow the end of the first, nor
        // end twice.
        Assert.Equal((2, 2), (witness.Starts, witness.Ends));
    }

    [Theory]
    [InlineData("stun", 8)]
    [InlineData("stun", 14)]
    [InlineData("death", 8)]
    [InlineData("death", 18)]
    public void Nobody_stays_held_when_it_is_stopped(string what, int ticks)
    {
        using var match = new SpecialMatch("Buffalo", foes: new Vector3(4, 0, 0));
        Assert.True(match.Use());
        // The different tick counts stop the charge at different stages of its course.
        match.World.Ticks(ticks);
        match.Suffer(what);
        match.World.Ticks(60);
        match.AssertNothingLeft();
    }

    /// <summary>
    /// Sits on the animal itself and counts the calls, whatever the reason given for an end.
    /// </summary>
    private sealed class Witness : Component, IActiveSkillProgress
    {
        public int Starts { get; private set; }

        public int Ends { get; private set; }

        public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput) => Starts++;

        public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason) => Ends++;
    }
}
