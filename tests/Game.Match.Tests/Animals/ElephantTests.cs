/*
 * Tests the elephant's trunk, which draws enemies near when empty and, once filled at the water,
 * shoots a jet instead. The tests read the state from WaterGunController: AirGunStarted while it
 * pulls, IsFull after it has drunk. SurroundWithWater supplies the water, and 46 ticks later the
 * trunk is expected to be full. A full trunk also raises the maximum health and reveals the
 * elephant, so several tests check that these effects come and go with it, also across death and
 * revival.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class ElephantTests
{
    /// <summary>
    /// The cases without an interruption wait 60 ticks, so the pull has to end by itself. The
    /// others stop it after 12 or 18, while it still runs.
    /// </summary>
    [Theory]
    [InlineData("", false, 60)]
    [InlineData("", true, 60)]
    [InlineData("stun", false, 12)]
    [InlineData("cancel", false, 18)]
    [InlineData("death", false, 12)]
    [InlineData("water", false, 12)]
    public void It_draws_enemies_near_until_something_stops_it(string what, bool host, int ticks)
    {
        using var match = new SpecialMatch("Elephant", host, new Vector3(8, 0, 0), new Vector3(0, 0, 6));
        Assert.True(match.Use());
        match.World.Ticks(6);
        Assert.True(match.Of<WaterGunController>().AirGunStarted);
        match.World.Ticks(ticks);
        if (what == "water")
            match.OnServer(() => match.Of<WaterGunController>().OnPlayerShot(SkillCategory.Special, SkillSubCategory.AirPull, 0, 0));
        else if (what.Length > 0)
            match.Suffer(what);

        match.World.Ticks(8);
        Assert.False(match.Of<WaterGunController>().AirGunStarted);
        // The foe starts at 8. A full pull brings him to between 2.5 and 4.5; a broken one must
        // still have moved him by at least 0.5, but not past 3.
        Assert.InRange(match.Foes[0].Transform.Position.X, what.Length == 0 ? 2.5f : 3, what.Length == 0 ? 4.5f : 7.5f);
        Assert.Equal(6, match.Foes[1].Transform.Position.Z, 0.1f);
        match.World.Ticks(20);
        match.AssertNothingLeft();
    }

    [Fact]
    public void At_the_water_it_fills_its_trunk_and_then_washes_somebody_away()
    {
        using var match = new SpecialMatch("Elephant", foes: new Vector3(9, 0, 0));
        var (trunk, health, foe) = (match.Of<WaterGunController>(), match.Of<HealthController>(), match.Foes[0]);
        var most = health.MaxHealth;
        SurroundWithWater(match);
        // Holds the aim at the water. For 50 ticks, longer than a filling takes, the trunk must
        // stay empty, because a full one would swap the skill being aimed.
        match.OnServer(() => trunk.UpdateAimRotation(match.Of<GameInventoryController>().GetSkillInSlot(InventorySlotType.Special)!, Vector2.UnitX, isCancelling: false));
        match.World.Ticks(50);
        Assert.False(trunk.IsFull, "What he aims has become something else.");
        match.OnServer(trunk.StopAimRotation);
        match.World.Ticks(30);
        // Drinking is checked 30 ticks into the 46 and on the other client, so that it is known to
        // show on an enemy's screen.
        Assert.True(match.World.Clients[1].Run(() => match.World.Clients[1].Find(trunk).IsDrinking));
        match.World.Ticks(16);
        Assert.True(trunk.IsFull);
        Assert.Equal(most + 1000, health.MaxHealth);
        Assert.Equal(SkillSubCategory.WaterGun, match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.Special)!.SubCategory));

        // Taken before the shot, as the measure for the slowdown after it.
        var speed = match.World.Server.Run(() => foe.GetComponent<MovementController>()!.Speed);
        Assert.True(match.Use(new Vector2(0.75f, 0)));
        match.World.Ticks(24);
        Assert.Equal([true], match.AreHurt);
        Assert.True(match.World.Server.Run(() => foe.GetComponent<GameInventoryController>()!.IsInventoryLocked && foe.GetComponent<MovementController>()!.Speed < speed));
        Assert.False(trunk.IsFull);
        Assert.Equal(most, health.MaxHealth);
        match.World.Ticks(50);
        match.AssertNothingLeft();
    }

    /// <summary>Both reveal it, so it hides again only after both have ended.</summary>
    [Fact]
    public void A_full_trunk_reveals_it_beyond_the_end_of_a_stink_and_the_other_way_round()
    {
        using var match = new SpecialMatch("Elephant", foes: new Vector3(9, 0, 0));
        var bush = new VisibilityConfig { Type = VisibilityType.Grass };
        // The bush is put on each side's copy, since each side is asked for its own view below.
        foreach (var side in match.World.Sides)
            side.Run(() => side.Find(match.Animal).GetComponent<VisibilityController>()!.InjectConfiguration(bush));

        SurroundWithWater(match);
        match.World.Ticks(46);
        Assert.True(match.Of<WaterGunController>().IsFull);
        // This stink lasts 5 ticks and the check comes after 30, so only the full trunk can still
        // reveal the elephant.
        Stink(ticks: 5);
        match.World.Ticks(30);
        AssertSeen(VisibilityStatus.Visible);

        // Now the order is reversed: the shot empties the trunk while the stink lasts 40 ticks.
        // After 30 it still reveals the elephant, after 50 nothing does.
        Stink(ticks: 40);
        Assert.True(match.Use(new Vector2(0, 0.7f)));
        match.World.Ticks(30);
        Assert.False(match.Of<WaterGunController>().IsFull);
        AssertSeen(VisibilityStatus.Visible);
        match.World.Ticks(20);
        AssertSeen(VisibilityStatus.Invisible);

        void Stink(int ticks) => match.OnServer(() => match.Of<StatusSystem>().Apply(
            Runtime.Current.Get<AssetDatabase>().Main.Load<StatusBehaviour>("StinkyStatusBehaviour")!, ticks, null, null, EffectType.Stinky));

        void AssertSeen(VisibilityStatus status) => Assert.All(match.World.Sides, side => Assert.Equal([status], match.SeenBy(side)));
    }

    [Fact]
    public void Its_water_flushes_turtles_out_of_their_shells()
    {
        using var match = new SpecialMatch("Elephant", foes: new Vector3(0, 0, 9));
        match.World.Register("TurtleController");
        var turtle = match.Join("TurtleController", new Vector3(5, 0, 0));
        // The shell is added by hand on each side, with that side's own tick. The jet has to
        // remove it from all of them.
        foreach (var side in match.World.Sides)
            side.Run(() => side.Find(turtle).SceneObject.AddComponent<ImmunityController>().Setup(new SpecialGameInput(InventorySlotType.Special, side.Tick, 0, Vector2.UnitX), 100));

        SurroundWithWater(match);
        match.World.Ticks(46);
        Assert.True(match.Of<WaterGunController>().IsFull);
        Assert.True(match.Use(new Vector2(0.7f, 0)));
        match.World.Ticks(24);
        Assert.All(match.World.Sides, side => side.Run(() => Assert.Null(side.Find(turtle).GetComponent<ImmunityController>())));
    }

    [Fact]
    public void Who_is_killed_stops_breathing_in_and_comes_back_as_full_as_he_was()
    {
        // The long respawn delay keeps the match from reviving the elephant by itself, so the test
        // decides when it returns.
        using var match = new SpecialMatch("Elephant", host: false, static rules => (rules.ShouldRespawn, rules.RespawnDelayInSeconds) = (true, 100), new Vector3(9, 0, 0));
        var (trunk, health) = (match.Of<WaterGunController>(), match.Of<HealthController>());
        var most = health.MaxHealth;
        Assert.True(match.Use(Vector2.UnitY));
        match.World.Ticks(6);
        DieAndReturn(() => Assert.False(trunk.AirGunStarted));

        SurroundWithWater(match);
        match.World.Ticks(46);
        Assert.True(trunk.IsFull);
        DieAndReturn(static () => { });
        // The bonus must be there exactly once after the revival: losing it gives most, adding it
        // again gives most + 2000. The shot that follows must take it back to exactly most.
        Assert.Equal(most + 1000, health.MaxHealth);
        match.OnServer(() => trunk.Execute(Vector2.UnitX));
        Assert.Equal(most, health.MaxHealth);

        void DieAndReturn(Action whileDead)
        {
            match.Suffer("death");
            match.World.Ticks(3);
            whileDead();
            match.OnServer(() =>
            {
                health.Revive(null);
                // The lock from lying on the ground is released by hand after the revival, so that
                // the elephant can move and act again.
                health.PlayerController!.GetComponent<MovementController>()!.UnlockMovement(LockOrigin.Ground, int.MaxValue);
            });
            match.World.Ticks(3);
        }
    }

    [Fact]
    public void Nobody_wades_through_its_puddles_while_it_is_dead()
    {
        using var match = new SpecialMatch("Elephant", host: false, static rules => (rules.ShouldRespawn, rules.RespawnDelayInSeconds) = (true, 100), new Vector3(0, 0, 1.5f));
        match.OnServer(() => match.Of<WaterAuraPrimalInstinct>().Enable());
        SurroundWithWater(match);
        match.World.Ticks(46);
        // The foe stands 1.5 away, close enough for the puddles to slow him. A negative pace means
        // slowed and 0 means no effect, so the effect must vanish with the death and return with
        // the revival.
        Assert.True(match.PaceOf(match.Foes[0]) < 0);

        match.Suffer("death");
        match.World.Ticks(3);
        Assert.Equal(0, match.PaceOf(match.Foes[0]));
        match.OnServer(() => match.Of<HealthController>().Revive(null));
        match.World.Ticks(3);
        Assert.True(match.PaceOf(match.Foes[0]) < 0);
    }

    /// <summary>
    /// Lays water in two strips beside the elephant and leaves the ground beneath it dry. Up + Down
    /// is twice the middle of a box, so the middle must lie between 1 and 4 from the centre line: a
    /// box from 2 to 3 gives 5 and is water, one from 0 to 1 gives 1 and is not, nor is one from 4
    /// to 5 with 9.
    /// </summary>
    private static void SurroundWithWater(SpecialMatch match) => match.OnServer(static () => GameCore.Instance!.BiomeManager.QuadBiome =
        new QuadTree<BiomeTuple>(64, 1, static box => Math.Abs(box.Up + box.Down) is > 2 and < 8 ? new BiomeTuple(BiomeType.Water, 1) : default));
}
