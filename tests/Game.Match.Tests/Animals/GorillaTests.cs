/*
 * Plays matches with a gorilla and checks its special, a leap that strikes where it lands, and an
 * instinct that pulls enemies towards a place ahead of it. The leap is started with Use, and
 * position, harm and shown effects are read after a number of ticks. The instinct is called
 * directly, without a skill being used, against a fence built for the test.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Movement;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Animals;

public sealed class GorillaTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_strikes_where_it_lands(bool host)
    {
        using var match = new SpecialMatch("Gorilla", host, new Vector3(8, 0, 1), new Vector3(-1, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(30);
        Assert.InRange(match.Position.X, 5.5f, 7.5f);
        // The foe near the landing place is struck; the one at -1, beside the start, is not, so
        // taking off must do no harm.
        Assert.Equal([true, false], match.AreHurt);
        match.World.Ticks(20);
        Assert.All(match.Spectators, side => Assert.Equal(["+JumpAttack", "-JumpAttack"], match.Shown(side)));
        Assert.False(match.Animal.GetComponent<JumpAttackController>().Exists());
        match.AssertNothingLeft();
    }

    [Fact]
    public void Its_player_sees_an_even_leap_over_a_slow_line()
    {
        using var match = new SpecialMatch("Gorilla", host: false, delay: 0.22, rules: null, foes: new Vector3(8, 0, 1));
        Assert.True(match.Use());
        match.World.Ticks(60);
        // The count is read on the player's own side. Despite a delay of 0.22 its prediction of
        // the leap must agree with the server, so that no correction is needed.
        Assert.Equal(0, match.Player.Find(match.Animal).GetComponent<MovementController>()!.CorrectionCount);
    }

    [Fact]
    public void Who_dies_in_the_air_strikes_nobody()
    {
        using var match = new SpecialMatch("Gorilla", foes: new Vector3(6, 0, 0));
        Assert.True(match.Use());
        // Nine ticks end the leap before the blow falls; the 40 after death leave time for a blow
        // that was wrongly kept pending.
        match.World.Ticks(9);
        match.Suffer("death");
        match.World.Ticks(40);
        Assert.Equal([false], match.AreHurt);
        match.AssertNothingLeft();
    }

    /// <summary>The obstacle stands between it and its enemy, right before it, or between the enemy and the place ahead to which it pulls.</summary>
    [Theory]
    [InlineData(3, 4, 0)]
    [InlineData(0.8f, 0.2f, 3)]
    [InlineData(1, 0.6f, 3, 1.5f, 1.5f)]
    public void It_pulls_nobody_through_an_obstacle(float distance, float x, float z, float aside = 0, float length = 12)
    {
        using var match = new SpecialMatch("Gorilla", foes: new Vector3(x, 0, z));
        match.OnServer(() =>
        {
            var fence = new SceneObject("Fence") { Layer = 15 };
            fence.Transform.Position = new Vector3(distance, 0, aside);
            fence.AddComponent<BoxCollider>().Size = new Vector3(0.3f, 4, length);
            // The pull depends on where the gorilla looks, so it is turned towards the fence
            // first.
            match.Animal.SceneObject.Turn(Vector3.UnitX);
            var instinct = match.Of<AttractOnSkillPrimalInstinct>();
            instinct.Enable();
            instinct.SkillStarted(match.Animal.SceneObject, null!, null);
        });
        match.World.Ticks(20);
        // The foe must stay on its side of the fence: one at 4 stays beyond 3, one at 0.2 stays
        // before 0.8. In the last case the fence spans z from 0.75 to 2.25, so it misses the foe
        // at z 3 but bars its way to the place ahead.
        Assert.Equal(x > distance, match.Foes[0].Transform.Position.X > distance);
    }
}
