/*
 * Checks the beaver's log: the first use lays it as a barrier, the second raises it to a wall, and
 * running into it eats it for health. Tests that drop a log register its controller by name before
 * the first use. Logs finds the logs in one side's own scenes, so that server and clients can be
 * compared.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Tests.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Tests.Animals;

public sealed class BeaverTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_drops_a_log_and_raises_it(bool host)
    {
        using var match = new SpecialMatch("Beaver", host, new Vector3(0, 0, 9), new Vector3(2.2f, 0, 0.2f));
        match.World.Register("LogBarrierController");
        Assert.True(match.Use());
        match.World.Ticks(20);
        // The second foe stands almost where the log falls, 2 units ahead, and must not be shoved
        // sideways by it.
        Assert.Equal(0.2f, match.Foes[1].Transform.Position.Z, 0.1f);
        Assert.All(match.World.Sides, side => Assert.Equal(LogBarrierState.Barrier, Assert.Single(Logs(side)).State));
        Assert.Equal(2, Logs(match.World.Server)[0].Transform.Position.X, 0.1f);
        // The wait lets the special be used again. The second use must change the log that already
        // lies there, hence a single log on each side.
        match.World.Ticks(100);
        Assert.True(match.Use());
        match.World.Ticks(20);
        Assert.All(match.World.Sides, side => Assert.Equal(LogBarrierState.Wall, Assert.Single(Logs(side)).State));
        match.AssertNothingLeft();
    }

    [Fact]
    public void The_preview_turns_to_where_the_log_will_lie()
    {
        using var match = new SpecialMatch("Beaver", foes: new Vector3(0, 0, 9));
        match.Player.Run(() =>
        {
            var own = match.Player.Find(match.Animal);
            // The holder names this player's own animal, and is in place before the hint component
            // is added.
            Runtime.Current.Set(new MainPlayerHolder(new GameInputHolder(), new GameInventoryHolder(), new GameMovementHolder()) { Behaviour = own });
            own.AddComponent<CrateDropHintController>();
        });
        // Two directions are needed: a preview that merely appeared at a fixed place would pass
        // with one.
        foreach (var direction in (Vector2[])[Vector2.UnitX, -Vector2.UnitY])
        {
            match.Aim(direction, ticks: 10, letGo: false);
            var preview = Assert.Single(match.Player.Runtime.Scenes.FindAll<LogBarrierHintController>()).Transform;
            Assert.Equal(0, Vector3.Distance(match.Position + 2 * direction.ToVector3(), preview.Position), 0.05f);
            Assert.Equal(0, Vector3.Distance(direction.ToVector3(), preview.Forward), 0.05f);
        }
    }

    [Fact]
    public void It_eats_what_lies_before_it()
    {
        using var match = new SpecialMatch("Beaver", foes: new Vector3(0, 0, 9));
        match.World.Register("LogBarrierController");
        var health = match.Of<HealthController>();
        // The wound of 1000 leaves room for the full 450 that the log gives back.
        match.OnServer(() => health.TakeDamage(1000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        Assert.True(match.Use());
        match.World.Ticks(20);
        var before = health.CurrentHealth;
        // The run follows X, the direction in which the log lies.
        match.Run(Vector2.UnitX, 20);
        match.World.Ticks(30);
        Assert.Equal(before + 450, health.CurrentHealth);
        match.World.Ticks(90);
        Assert.Empty(Logs(match.World.Server));
    }

    private static LogBarrierController[] Logs(MatchSide side) => side.Runtime.Scenes.FindAll<LogBarrierController>();
}
