/*
 * Plays matches with a flamingo and checks its special, a dance, and what bushes do for it. A test
 * opens a SpecialMatch, starts the dance with Use, lets server ticks pass and then reads state on
 * one or several sides of the match. Time is counted in ticks, so the numbers passed to Ticks
 * decide whether a check falls within the dance or after it. Where a test ends with
 * AssertNothingLeft, the special must be over by then.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class FlamingoTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_dodges_everything_while_it_dances(bool host)
    {
        using var match = new SpecialMatch("Flamingo", host);
        Assert.True(match.Use());
        match.World.Ticks(12);
        var place = match.Position;
        // The order to run is given during the dance and must have no effect, so the position read
        // before it has to be matched exactly.
        match.Run(Vector2.UnitX, 10);
        Assert.Equal(place, match.Position);
        Assert.All(match.World.Sides, side => side.Run(() =>
        {
            var flamingo = side.Find(match.Animal);
            Assert.True(LayerMask.Of("Dodge").Contains(flamingo.SceneObject.Layer));
            Assert.True(flamingo.GetComponent<QuickImmunityController>()!.CanDodge());
        }));
        Assert.True(match.Of<PlayerStatusController>().IsInQuickImmunity);

        match.World.Ticks(40);
        // The list holds what has been shown since the match began, so this also proves that the
        // immunity appeared a single time.
        Assert.All(match.Spectators, side => Assert.Equal(["+Immunity", "-Immunity"], match.Shown(side)));
        Assert.False(match.Of<PlayerStatusController>().IsInQuickImmunity);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("cancel")]
    [InlineData("death")]
    public void It_can_be_stopped(string what)
    {
        using var match = new SpecialMatch("Flamingo");
        Assert.True(match.Use());
        match.World.Ticks(10);
        if (what == "cancel")
            match.Cancel();
        else
            match.Suffer(what);

        match.World.Ticks(10);
        Assert.False(match.Of<QuickImmunityController>().IsSpecialActive);
        match.AssertNothingLeft();
    }

    [Fact]
    public void It_looks_farther_into_bushes_while_it_dances()
    {
        using var match = new SpecialMatch("Flamingo", foes: new Vector3(7, 0, 0));
        // The foe gets the hiding rules of a bush directly, without standing in one. At 7 units it
        // is then unseen until the dance widens the view.
        match.OnServer(() => match.Foes[0].GetComponent<VisibilityController>()!.InjectConfiguration(Runtime.Current.Get<AssetDatabase>().Load<VisibilityConfig>("HidingInBush")!));
        Assert.False(Sees());
        Assert.True(match.Use());
        match.World.Ticks(25);
        Assert.True(Sees());

        bool Sees() => match.OnServer(() => match.Foes[0].GetComponent<VisibilityController>()!.IsVisibleBy(match.Of<VisibilityController>()) == VisibilityStatus.Visible);
    }

    [Fact]
    public void It_runs_off_into_a_bush()
    {
        using var match = new SpecialMatch("Flamingo");
        var speed = match.OnServer(() => match.Of<MovementController>().Speed);
        match.OnServer(() =>
        {
            // No bush is entered: the observers are merely told of a change from sand to bush, and
            // the speed must then exceed the one read before.
            foreach (var observer in match.Animal.GetComponents<IBiomeObserver>())
                observer.OnBiomeChange(BiomeType.Sand, BiomeType.BushDefault);
        });
        match.World.Ticks(10);
        Assert.True(match.OnServer(() => match.Of<MovementController>().Speed) > speed);
    }
}
