/*
 * Runs whole matches in memory to check the ladybug's flight and its lucky hit. A test starts the
 * special with Use or a press of the special input, lets the match run for some ticks, and then
 * reads speed, position or health on the server and the shown effects on the clients. Steps within
 * a test build on each other: a second use ends the flight that the first began, so the same match
 * serves to compare both states.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Specials;
using Protos;

namespace Game.Match.Tests.Animals;

public sealed class LadybugTests
{
    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "")]
    [InlineData(false, "stun")]
    [InlineData(false, "death")]
    public void It_flies_until_it_wants_down_or_falls(bool host, string what)
    {
        // The empty string stands for landing by a second use; the other values are passed to
        // Suffer to end the flight from outside.
        using var match = new SpecialMatch("Ladybug", host);
        var movement = match.Of<MovementController>();
        // Taken before take-off, because the flight must beat it by a tenth and a landed or
        // stunned ladybug must return to it.
        var speed = match.OnServer(() => movement.Speed);
        Assert.True(match.Use());
        match.World.Ticks(120);
        Assert.True(match.OnServer(() => movement.Speed) > speed * 1.1f);
        Assert.All(match.World.Clients, side => Assert.Equal(["+LadyBugFlightMode"], match.Shown(side).Where(static shown => shown.Contains("LadyBug"))));

        if (what.Length > 0)
            match.Suffer(what);
        else
            Assert.True(match.Use());

        match.World.Ticks(20);
        // A wanted landing starts the ground mode effect, while a stun or death must leave it
        // ended.
        var end = what.Length > 0 ? "-LadyBugGroundMode" : "+LadyBugGroundMode";
        Assert.All(match.World.Clients, side => Assert.Contains(end, match.Shown(side)));
        if (what != "death")
            Assert.Equal(speed, match.OnServer(() => movement.Speed), 0.001f);

        match.AssertNothingLeft();
    }

    [Fact]
    public void It_takes_off_from_the_water_as_fast_as_from_the_ground()
    {
        using var match = new SpecialMatch("Ladybug");
        var movement = match.Of<MovementController>();
        var speed = match.OnServer(() => movement.Speed);
        Assert.True(match.Use());
        match.World.Ticks(1);
        // Swimming is started on the server and the clients alike, one tick into the take-off, so
        // that no side still treats the ladybug as walking.
        foreach (var side in match.World.Sides)
            side.Run(() => side.Find(movement).StartSwimming());

        match.World.Ticks(10);
        Assert.True(match.OnServer(() => movement.Speed) > speed);
    }

    [Fact]
    public void It_neither_dives_nor_slides_while_it_flies()
    {
        using var match = OpenMatch.Dedicated(animals: ["ladybug", "frog", "lion", "cat"]);
        match.Characters["ann"] = "ladybug";
        // The profile holds a snorkel and is set before Join, so the player enters the match with
        // it.
        match.Profiles["ann"] = new GetPlayerProfileAnswer { Items = new PlayerProfileItems { Items = { new PlayerProfileItem { Key = "snorkel", Level = 10 } } } };
        var ann = match.Join("ann");
        match.Wait(6);
        var own = match.ServerSide.Find(ann.Own!);
        ann.Do(static input => input.SpecialInputDown(null));
        match.Wait(1);
        match.ServerSide.Run(() =>
        {
            own.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, 0));
            new SceneObject("Lake").AddComponent<LakeController>().OnBiomeEnter(own.SceneObject);
        });
        match.Wait(1);
        Assert.False(own.GetComponent<MovementController>()!.IsUnderWater);

        // The same ice serves both measurements: the drift must be about zero in flight and above
        // 0.1 once the second press has ended it.
        match.ServerSide.Run(own.GetComponent<InertiaController>()!.OnEnterIce);
        Assert.Equal(0, Slide(), 0.01f);
        ann.Do(static input => input.SpecialInputDown(null));
        match.Wait(1);
        Assert.True(Slide() > 0.1f);

        float Slide()
        {
            ann.Run(0, -1);
            match.Wait(1);
            ann.Do(static input => input.StopMoveInput());
            // The short wait after letting go keeps the last of the run itself out of the measured
            // drift.
            match.Wait(0.2);
            var stop = own.Transform.Position;
            match.Wait(1);
            return Vector3.Distance(stop, own.Transform.Position);
        }
    }

    [Fact]
    public void Its_seventh_hit_is_the_lucky_one()
    {
        using var match = new SpecialMatch("Ladybug", foes: new Vector3(4, 0, 0));
        // A raw damage of 100 lands as 115, and the seventh hit doubles that to 230. The eighth is
        // back at 115, and the ninth, dealt in flight, does the plain 100.
        Assert.Equal([115, 115, 115, 115, 115, 115, 230, 115], Enumerable.Range(1, 8).Select(Hit));
        Assert.True(match.Use());
        match.World.Ticks(10);
        Assert.Equal(100, Hit(9));

        int Hit(int number) => match.OnServer(() =>
        {
            var before = match.Foes[0].CurrentHealth;
            HitDelivery.Deliver(match.Foes[0].SceneObject, new HitData(match.Animal.NetId, number, 100, 0, Vector3.UnitX, Vector3.Zero, 0, SkillCategory.Bow, SkillSubCategory.BowWood, IsCritical: false, StatusShootArray: null));
            return before - match.Foes[0].CurrentHealth;
        });
    }
}
