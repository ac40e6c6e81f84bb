/*
 * Plays the crab's special in a simulated match with a server and clients, and checks where the
 * foes end up. A test builds a SpecialMatch, triggers the special with Use and advances time with
 * Ticks, since nothing moves between ticks. Results are read from the server's objects or, through
 * Run and Find, from each side's own copy of them.
 */
using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class CrabTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Its_claw_fetches_the_first_enemy(bool host)
    {
        using var match = new SpecialMatch("Crab", host, new Vector3(7, 0, 0.3f), new Vector3(9, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(30);
        // Halfway through, the caught foe must be unable to use his inventory on each side, not
        // just on the server; his final place is checked 30 ticks later.
        Assert.All(match.World.Sides, side => Assert.True(side.Run(() => side.Find(match.Foes[0]).GetComponent<GameInventoryController>()!.IsInventoryLocked)));
        match.World.Ticks(30);
        Assert.InRange(match.Foes[0].Transform.Position.X, 0.8f, 2);
        Assert.Equal(9, match.Foes[1].Transform.Position.X, 0.1f);
        Assert.Equal([true, false], match.AreHurt);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("stun")]
    [InlineData("death")]
    public void It_lets_go_when_it_is_stopped(string what)
    {
        using var match = new SpecialMatch("Crab", foes: new Vector3(7, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(15);
        match.Suffer(what);
        match.World.Ticks(60);
        match.AssertNothingLeft();
    }

    /// <summary>On a slow connection, clients see a runner at another place than the server. Only the server's claw may fetch somebody.</summary>
    [Theory]
    [InlineData(-4.35f, false)]
    [InlineData(-3, true)]
    public void Whom_it_misses_is_not_dragged_on_any_screen(float from, bool isCaught)
    {
        using var match = new SpecialMatch("Crab", host: false, delay: 0.1, rules: null, new Vector3(-20, 0, 0));
        var own = match.World.Clients[1];
        var runner = match.Join("FoxController", new Vector3(5, 0, from), own);
        match.World.Ticks(20);
        // The runner is steered from his own client, so the server learns of his movement late.
        // Starting at -3 he comes into the claw's way in time, starting at -4.35 he does not.
        own.Run(() => own.Find(runner).GetComponent<GameInputController>()!.MoveInputState = new MoveGameInput(Vector2.UnitY, 0));
        match.World.Ticks(4);
        Assert.True(match.Use());
        // One entry per side, starting at the runner's own X of 5. The smallest X is kept tick by
        // tick, so a short drag on one screen counts even if it is corrected afterwards.
        var nearest = match.World.Sides.ConvertAll(static _ => 5f);
        for (var tick = 0; tick < 40; tick++)
        {
            match.World.Ticks(1);
            nearest = [.. nearest.Zip(match.World.Sides, (before, side) => MathF.Min(before, side.Run(() => side.Find(runner).Transform.Position.X)))];
        }

        Assert.All(nearest, x => Assert.Equal(isCaught, x < 3));
    }
}
