/*
 * Tests the bed of quills that the echidna plants, and the damage it returns to close attackers.
 * Start creates the match and registers the trap, Use plants a bed, and the tests then count ticks
 * until it is ready before something steps into it. Most checks read the QuillTrapController
 * objects of a side, their State and their number. Foes and objects are placed relative to Middle,
 * where a bed lies after a Use without a direction.
 */
using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Analytics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Animals;

public sealed class EchidnaTests
{
    /// <summary>
    /// X of the bed's centre when nothing shortens its reach. If that reach is tuned, this has to
    /// follow, or foes and logs will miss the bed.
    /// </summary>
    private const float Middle = 3.2f;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Its_quills_wait_until_they_are_hidden_and_then_prick_who_steps_into_them(bool host)
    {
        using var match = Start(host, new Vector3(Middle, 0, 3), new Vector3(9, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(25);
        Assert.All(match.World.Sides, static side => Assert.Equal(QuillTrapState.Deployed, Assert.Single(side.Runtime.Scenes.FindAll<QuillTrapController>()).State));
        StepInto(match, 0);
        match.World.Ticks(8);
        // The foe is already standing in the bed, 33 ticks after Use, but it is not ready yet.
        // After 30 more he must have been pricked.
        Assert.Equal([false, false], match.AreHurt);

        match.World.Ticks(30);
        Assert.Equal([true, false], match.AreHurt);
        // Compares the exact loss, so a second prick by this time would fail the test.
        Assert.Equal(match.Number(NetworkDataType.Damage), match.Foes[0].MaxHealth - match.Foes[0].CurrentHealth);
        Assert.True(match.OnServer(() => match.Foes[0].GetComponent<MovementController>() is { } movement && movement.Speed < movement.RawSpeed));

        match.World.Ticks(70);
        Assert.All(match.World.Sides, static side => Assert.Empty(side.Runtime.Scenes.FindAll<QuillTrapController>()));
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void They_prick_the_logs_of_enemies_too(bool isEnemys)
    {
        using var match = Start(host: false, new Vector3(0, 0, 9));
        match.World.Register("LogBarrierController");
        Assert.True(match.Use());
        // The bed must be ready before the log appears in it, so that the log meets armed quills.
        match.World.Ticks(50);
        var log = match.World.Spawn<LogBarrierController>("LogBarrierController", position: new Vector3(Middle, 0, 0));
        // The log is the same in both cases and only its owner differs. The owner is set before
        // the next tick, so the bed does not get to judge a log without one.
        match.OnServer(() => log.SetOwnerId(isEnemys ? match.Foes[0].NetId : match.Animal.NetId));
        match.World.Ticks(20);
        Assert.Equal(isEnemys, log.GetComponent<HealthController>() is { } health && health.CurrentHealth < health.MaxHealth);
    }

    [Fact]
    public void What_has_always_stood_there_does_not_set_them_off()
    {
        using var match = Start(host: false, new Vector3(0, 0, 9));
        match.World.Register("DestructibleBoxController");
        match.World.Register("BarrelController");
        // Box and barrel stand within the bed's area before it is planted, one unit to each side
        // of its centre. After 60 ticks, time enough for a foe to be pricked, the bed must still
        // be waiting.
        match.World.Spawn<DestructibleBoxController>("DestructibleBoxController", position: new Vector3(Middle, 0, 1));
        match.World.Spawn<BarrelController>("BarrelController", position: new Vector3(Middle, 0, -1));
        Assert.True(match.Use());
        match.World.Ticks(60);
        Assert.Equal(QuillTrapState.Deployed, Assert.Single(match.World.Server.Runtime.Scenes.FindAll<QuillTrapController>()).State);
    }

    [Fact]
    public void Enemies_see_its_quills_only_while_they_grow_and_when_they_prick()
    {
        using var match = Start(host: false, new Vector3(Middle, 0, 3));
        Assert.True(match.Use());
        match.World.Ticks(20);
        MatchSide[] sides = [.. match.World.Clients];
        match.LookOn();
        // The renderer is added by hand to each client's own trap, since the test judges
        // visibility by the meshes it creates.
        Assert.All(sides, static side => side.Run(() => Trap(side).AddComponent<QuillTrapRendererController>()));
        match.World.Ticks(2);
        // The first entry is the echidna's own player, the second the enemy. Both see the quills
        // after 22 ticks, while after 52 only the owner does.
        Assert.Equal([true, true], sides.Select(IsSeen));

        match.World.Ticks(30);
        Assert.Equal([true, false], sides.Select(IsSeen));

        // A player who watches the echidna sees what it sees, and turns back.
        foreach (var (watched, isSeen) in new[] { (match.Animal, true), (match.Foes[0].GetComponent<PlayerController>()!, false) })
        {
            sides[1].Run(() => Runtime.Current.Get<MainPlayerHolder>().Behaviour = sides[1].Find(watched));
            match.World.Ticks(2);
            Assert.Equal([true, isSeen], sides.Select(IsSeen));
        }

        StepInto(match, 0);
        match.World.Ticks(6);
        Assert.Equal([true, true], sides.Select(IsSeen));

        static bool IsSeen(MatchSide side) => side.Run(() => Trap(side).GetComponentsInChildren<MeshRenderer>().Length > 0);

        // Single throws unless exactly one bed exists, so this helper fits only while one is
        // planted.
        static QuillTrapController Trap(MatchSide side) => side.Runtime.Scenes.FindAll<QuillTrapController>().Single();
    }

    [Fact]
    public void A_fourth_bed_takes_the_place_of_the_oldest()
    {
        using var match = Start(host: false, new Vector3(0, 0, 9));
        Vector2[] ways = [Vector2.UnitX, -Vector2.UnitX, -Vector2.UnitY, new(0.7f, 0.7f)];
        foreach (var way in ways)
        {
            Assert.True(match.Use(way));
            // The pause lets the next Use succeed. It also shows that beds do not expire quickly:
            // the second one has to survive three pauses, 510 ticks, to be among the three left.
            match.World.Ticks(170);
        }

        var left = match.World.Clients[1].Runtime.Scenes.FindAll<QuillTrapController>();
        Assert.Equal(3, left.Count());
        // The first bed was planted along +X, so its place is the one that must be empty.
        Assert.DoesNotContain(left, static trap => Vector3.Distance(trap.Transform.Position, new Vector3(Middle, 0, 0)) < 0.5f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Its_quills_go_with_it(bool host)
    {
        using var match = Start(host, new Vector3(9, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(50);
        Assert.Single(match.World.Server.Runtime.Scenes.FindAll<QuillTrapController>());
        match.OnServer(() => ServerSpawnController.UnSpawn(match.Animal.SceneObject));
        match.World.Ticks(30);
        Assert.All(match.World.Sides, static side => Assert.Empty(side.Runtime.Scenes.FindAll<QuillTrapController>()));
    }

    /// <summary>
    /// Both interruptions come 8 ticks after Use, during the planting. Death prevents the bed,
    /// while a stunned echidna still leaves one.
    /// </summary>
    [Theory]
    [InlineData("death", 0)]
    [InlineData("stun", 1)]
    public void Only_who_falls_while_it_plants_leaves_nothing(string what, int traps)
    {
        using var match = Start(host: false, new Vector3(9, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(8);
        match.Suffer(what);
        match.World.Ticks(30);
        Assert.Equal(traps, match.World.Server.Runtime.Scenes.FindAll<QuillTrapController>().Count());
        // Effects may be logged after the special has ended, so they are skipped to find the last
        // entry that concerns the special.
        Assert.All(match.World.Clients, side => Assert.Equal("-QuillTrapSpecial", match.Shown(side).Last(static entry => !entry.StartsWith("effect", StringComparison.Ordinal))));
        match.AssertNothingLeft();
    }

    /// <summary>
    /// The expected X may be up to 1 less or 0.2 more: 2.2 to 3.4 past the log, 0.2 to 1.4 in front
    /// of the wall. Both obstacles stand at X 2.
    /// </summary>
    [Theory]
    [InlineData(false, Middle)]
    [InlineData(true, 1.2f)]
    public void Its_quills_grow_beyond_what_can_be_broken_but_not_beyond_a_wall(bool isWall, float farthest)
    {
        using var match = Start(host: false, new Vector3(0, 0, 9));
        match.World.Register("LogBarrierController");
        if (isWall)
            match.OnServer(static () => new SceneObject("Wall") { Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle") }.AddComponent<BoxCollider>().Transform.Position = new Vector3(2, 0, 0));
        else
            match.OnServer(match.World.Spawn<LogBarrierController>("LogBarrierController", position: new Vector3(2, 0, 0)).SetAsWall);

        Assert.True(match.Use());
        match.World.Ticks(25);
        Assert.InRange(Assert.Single(match.World.Server.Runtime.Scenes.FindAll<QuillTrapController>()).Transform.Position.X, farthest - 1, farthest + 0.2f);
    }

    /// <summary>
    /// The 300 is the sum over both hits, not the damage for one of them.
    /// </summary>
    [Theory]
    [InlineData(2, 300)]
    [InlineData(8, 0)]
    public void Who_hits_it_from_close_by_is_hurt_himself(float distance, int damage)
    {
        using var match = Start(host: false, new Vector3(distance, 0, 0));
        var foe = match.Foes[0];
        for (var i = 0; i < 2; i++)
            match.OnServer(() => match.Of<HealthController>().TakeDamage(1000, foe.SceneObject, ChangeHealthOrigin.DamageSpear, bypassInvincibility: false, isCritical: false));

        Assert.Equal(damage, foe.MaxHealth - foe.CurrentHealth);
    }

    /// <summary>
    /// The trap has to be registered before the first Use can spawn it. The caller owns the match
    /// and must dispose of it.
    /// </summary>
    private static SpecialMatch Start(bool host, params Vector3[] foes)
    {
        var match = new SpecialMatch("Echidna", host, foes);
        match.World.Register("QuillTrapController");
        return match;
    }

    /// <summary>
    /// Warps the foe on the server instead of letting him walk, so the tick on which he enters the
    /// bed is known.
    /// </summary>
    private static void StepInto(SpecialMatch match, int foe) => match.OnServer(() => match.Foes[foe].GetComponent<MovementController>()!.SyncWarp(new Vector3(Middle, 0, 0.5f)));
}
