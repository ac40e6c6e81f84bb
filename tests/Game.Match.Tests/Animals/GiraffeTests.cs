/*
 * Plays matches with a giraffe and checks its special, in which it stretches its neck to see and
 * shoot farther but cannot walk. The tests start it with Use and compare sight, weapon range and
 * camera range before, during and after it, or break it off early. Sight and range are read from
 * the server's objects, the camera from the player's own side. The cooldown rule is a static
 * calculation and is tested without a match.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Cameras;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class GiraffeTests
{
    /// <summary>Such a jet keeps everybody from shooting for a moment.</summary>
    [Fact]
    public void It_does_not_shoot_on_when_an_elephant_has_washed_it_away()
    {
        using var match = new SpecialMatch("Giraffe");
        match.TakeUpWeapon(InventorySlotType.FirstWeapon);
        // No elephant takes part: the inventory is locked directly, as its jet would do. The lock
        // must still hold ten ticks later, so Shoot has to report failure.
        match.OnServer(() => match.Of<GameInventoryController>().LockInventory(LockOrigin.WideRangeSpecial, 40, int.MaxValue));
        match.World.Ticks(10);
        Assert.False(match.Shoot(InventorySlotType.FirstWeapon));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_sees_and_shoots_farther_with_its_neck_in_the_air(bool host)
    {
        using var match = new SpecialMatch("Giraffe", host, new Vector3(5, 0, 0), new Vector3(16, 0, 0));
        match.OnServer(() =>
        {
            // Both foes hide as if in a bush. Without the special the giraffe sees the one at 5
            // units but not the one at 16, which makes the gain in sight visible.
            foreach (var foe in match.Foes)
                foe.GetComponent<VisibilityController>()!.InjectConfiguration(Runtime.Current.Get<AssetDatabase>().Load<VisibilityConfig>("HidingInBush")!);
        });
        Assert.Equal([true, false], Seen());
        Assert.True(match.Use());
        match.World.Ticks(25);
        Assert.Equal([true, true], Seen());
        Assert.Equal(6, match.Of<GameInventoryController>().RangeWeaponModifier);
        Assert.Equal(12, RangeOfPicture());
        Assert.All(match.Spectators, side => Assert.Equal(["+WideRange"], match.Shown(side)));
        var place = match.Position;
        match.Run(Vector2.UnitX, 10);
        Assert.Equal(place, match.Position);

        // By now the special must have ended by itself, and sight, weapon range and camera must
        // all be back at their starting values.
        match.World.Ticks(100);
        Assert.All(match.Spectators, side => Assert.Equal(["+WideRange", "-WideRange"], match.Shown(side)));
        Assert.Equal([true, false], Seen());
        Assert.Equal(0, match.Of<GameInventoryController>().RangeWeaponModifier);
        Assert.Equal(0, RangeOfPicture());
        match.AssertNothingLeft();

        // A missing modifier counts as 0, so the check after the special passes whether the
        // component is removed or merely reset.
        float RangeOfPicture() => match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<CameraModifier>() is { } wide ? wide.Range : 0);

        // ToArray runs the query while still on the server; a lazy query would be evaluated later,
        // outside that call.
        IEnumerable<bool> Seen() => match.OnServer(() => match.Foes.Select(foe =>
            foe.GetComponent<VisibilityController>()!.IsVisibleBy(match.Of<VisibilityController>()) == VisibilityStatus.Visible).ToArray());
    }

    [Theory]
    [InlineData("hit")]
    [InlineData("stun")]
    [InlineData("death")]
    [InlineData("cancel")]
    public void It_pulls_its_neck_in_when_something_happens(string what)
    {
        using var match = new SpecialMatch("Giraffe");
        Assert.True(match.Use());
        match.World.Ticks(12);
        // Without this check the test could pass although the special had never begun.
        Assert.True(match.Of<WideRangeController>().IsSpecialActive);
        switch (what)
        {
            case "hit":
                // The controller is told of an empty hit directly. No damage is done, so what ends
                // the special is the reaction to being hit.
                match.OnServer(() => match.Of<WideRangeController>().OnReceiveHit(default(HitData)));
                break;
            case "cancel":
                match.Cancel();
                break;
            default:
                match.Suffer(what);
                break;
        }

        match.World.Ticks(20);
        Assert.False(match.Of<WideRangeController>().IsSpecialActive);
        match.AssertNothingLeft();
    }

    /// <summary>
    /// The rest does not grow evenly: the first 40 ticks of looking add 2 to the base of 24, the
    /// next 80 add another 32.
    /// </summary>
    [Theory]
    [InlineData(0, 24)]
    [InlineData(40, 26)]
    [InlineData(120, 58)]
    public void The_longer_it_looked_the_longer_it_rests(int ticks, int cooldown) => Assert.Equal(cooldown, WideRangeController.GetTicksCooldownBasedOnTimePassed(ticks));
}
