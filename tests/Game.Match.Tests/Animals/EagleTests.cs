/*
 * Tests the eagle's flight and its sight at close range in a SpecialMatch. The flight tests call
 * Use, let it rise for some ticks, then steer, stun, kill or move it, and check who is hurt and
 * whether anything remains. The sight test uses no special and only asks the VisibilityController
 * of a hidden foe.
 */
using System.Numerics;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class EagleTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_flies_over_everybody_and_lands_on_whom_it_wants(bool host)
    {
        // The first foe stands under the flight path, the second near the place where 45 ticks of
        // steering bring the eagle down. Only the second may be hurt.
        using var match = new SpecialMatch("Eagle", host, new Vector3(3, 0, 0), new Vector3(18, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(15);
        Assert.Equal(PlayerStatus.Flying, match.Of<PlayerStatusController>().Status);
        match.Run(Vector2.UnitX, 45);
        Assert.InRange(match.Position.X, 14, 23);
        Assert.True(match.OnServer(() => match.Of<MovementController>().Speed) > 4.5f);
        match.World.Ticks(50);
        Assert.Equal([false, true], match.AreHurt);
        match.World.Ticks(50);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("nothing")]
    [InlineData("stun")]
    public void It_does_not_run_out_of_bushes_that_it_flies_over(string what)
    {
        using var match = new SpecialMatch("Eagle", foes: new Vector3(2, 0, 9));
        // The bonus controller is added to the server's eagle only. It must be off in flight and
        // on again afterwards, also when a stun cuts the flight short.
        var boots = match.OnServer(() => match.Animal.SceneObject.AddComponent<ItemBushExitSpeedBonusController>());
        Assert.True(match.Use());
        match.World.Ticks(30);
        Assert.False(boots.Enabled);
        match.Suffer(what);
        match.World.Ticks(90);
        Assert.True(boots.Enabled);
    }

    /// <summary>
    /// The stop comes once at 5 ticks, before the 15 at which the eagle is known to be flying, and
    /// once at 40. In neither case may the fall hurt the foe below.
    /// </summary>
    [Theory]
    [InlineData("stun", 5)]
    [InlineData("death", 5)]
    [InlineData("stun", 40)]
    [InlineData("death", 40)]
    public void It_falls_when_it_is_stopped(string what, int ticks)
    {
        using var match = new SpecialMatch("Eagle", foes: new Vector3(2, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(ticks);
        match.Suffer(what);
        match.World.Ticks(60);
        Assert.Equal([false], match.AreHurt);
        match.AssertNothingLeft();
    }

    [Fact]
    public void It_falls_where_friends_can_reach_it()
    {
        using var match = new SpecialMatch("Eagle", foes: new Vector3(2, 0, 9));
        match.MakeFriends();
        match.OnServer(static () => Rock.Raise(new Vector3(6, 0, 0)));
        Assert.True(match.Use());
        match.World.Ticks(20);
        // Puts the eagle over the rock before it dies, so that it would come to lie where nobody
        // gets to it. It has to be moved aside within two ticks, to either side, hence the
        // absolute value.
        match.OnServer(() => match.Of<MovementController>().SyncWarp(new Vector3(6, 0, 0)));
        match.Suffer("death");
        match.World.Ticks(2);
        Assert.True(MathF.Abs(match.Position.Z) > 1);
    }

    /// <summary>
    /// The two distances enclose the limit of its sight: a foe in a bush is seen at 3 and not at 4.
    /// </summary>
    [Theory]
    [InlineData(3, true)]
    [InlineData(4, false)]
    public void It_sees_who_hides_near_it(float distance, bool isSeen)
    {
        using var match = new SpecialMatch("Eagle", foes: new Vector3(distance, 0, 0));
        match.World.Ticks(20);
        match.OnServer(() =>
        {
            var hidden = match.Foes[0].GetComponent<VisibilityController>()!;
            hidden.InjectConfiguration(Runtime.Current.Get<AssetDatabase>().Load<VisibilityConfig>("HidingInBush")!);
            Assert.Equal(isSeen, hidden.IsVisibleBy(match.Of<VisibilityController>()) == VisibilityStatus.Visible);
        });
    }
}
