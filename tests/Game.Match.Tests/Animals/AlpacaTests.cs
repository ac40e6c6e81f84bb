/*
 * Tests the alpaca's spit in a SpecialMatch: whom it hurts, whom it leaves stinking, what the
 * smell does to later hits, and when a use is spent. The tests place foes at chosen points, use
 * the special as the player and read the outcome on the server after some ticks. A spit that meets
 * nobody gives its use back, and the last two tests rest on that.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class AlpacaTests
{
    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "")]
    [InlineData(false, "stun")]
    [InlineData(false, "death")]
    public void Whoever_it_spits_at_stinks_with_those_around(bool host, string what)
    {
        // The first foe stands in the line of the spit, the second 1.5 behind it and the third off
        // to the side. So one is hurt, two stink and one is spared.
        using var match = new SpecialMatch("Alpaca", host, new Vector3(5, 0, 0), new Vector3(6.5f, 0, 0), new Vector3(0, 0, -4));
        Assert.True(match.Use());
        match.World.Ticks(4);
        // The stun or death comes 4 ticks after the use. Every row expects the same result, so
        // what happens to the alpaca then must not call the spit back.
        match.Suffer(what);
        match.World.Ticks(14);
        Assert.Equal([true, false, false], match.AreHurt);
        Assert.Equal([true, true, false], match.Foes.Select(foe => Stinks(match, foe)));
        Assert.All(match.World.Clients, side => Assert.Equal("+Spit 240", match.Shown(side)[0]));
        Assert.False(match.Use());

        // The smell must have worn off by now, on both foes that had it.
        match.World.Ticks(130);
        Assert.DoesNotContain(true, match.Foes.Select(foe => Stinks(match, foe)));
        match.AssertNothingLeft();
    }

    [Fact]
    public void It_hits_harder_by_the_smell()
    {
        using var match = new SpecialMatch("Alpaca", foes: [new Vector3(5, 0, 0), new Vector3(0, 0, -5)]);
        match.Use();
        match.World.Ticks(20);
        // The same hit of 100 is dealt to both foes. The one that was spat at loses 135, a rise of
        // 35 percent, and the clean one loses exactly 100.
        Assert.Equal([135, 100], match.Foes.Select(foe => match.OnServer(() =>
        {
            var before = foe.CurrentHealth;
            HitDelivery.Deliver(foe.SceneObject, new HitData(match.Animal.NetId, 1, 100, 0, Vector3.UnitX, Vector3.Zero, 0, SkillCategory.Bow, SkillSubCategory.BowWood, IsCritical: false, StatusShootArray: null));
            return before - foe.CurrentHealth;
        })));
    }

    /// <summary>With its instinct it can spit twice.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_keeps_its_spittle_for_somebody(bool hasInstinct)
    {
        var (ahead, aside) = (new Vector3(5, 0, 0), new Vector3(0, 0, 5));
        using var match = new SpecialMatch("Alpaca", foes: hasInstinct ? ahead : aside);
        // With the instinct there are two uses. The first is spent on the foe ahead, which is then
        // moved aside, so both rows go on with one use left and nobody in reach.
        if (hasInstinct)
        {
            match.OnServer(match.Of<ExtraAmmoPrimalInstinct>().Enable);
            match.World.Ticks(10);
            Spit();
            Go(aside);
        }

        var refused = 0;
        // Refusals are counted on the player's own side, where a use that has not come back would
        // show as a slot error.
        match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.OnSlotError += (_, _) => refused++);
        Spit();
        Spit();
        Assert.Equal(0, refused);
        // After two misses the remaining use must still be there. It hits the foe and is spent, so
        // the next one is refused.
        Go(ahead);
        Spit();
        Assert.Equal([true], match.AreHurt);
        Assert.False(match.Use());

        // Warps the foe on the server and waits for the new place to take effect before the next
        // spit.
        void Go(Vector3 place)
        {
            match.OnServer(() => match.Foes[0].GetComponent<MovementController>()!.SyncWarp(place));
            match.World.Ticks(5);
        }

        // The 20 ticks let the spit finish and a returned use come back to the player before the
        // next call.
        void Spit()
        {
            Assert.True(match.Use());
            match.World.Ticks(20);
        }
    }

    /// <summary>On this line, several uses are returned while others are on their way.</summary>
    [Fact]
    public void Its_player_still_sees_both_uses_after_many_taps_at_nobody()
    {
        using var match = new SpecialMatch("Alpaca", host: false, delay: 0.09, rules: null);
        match.OnServer(match.Of<ExtraAmmoPrimalInstinct>().Enable);
        match.World.Ticks(20);
        var own = match.Player.Find(match.Animal).GetComponent<GameInventoryController>()!;
        for (var tap = 0; tap < 9; tap++)
        {
            // The answer is ignored, because a tap may be refused while both uses are out. Taps
            // follow every 3 ticks, faster than the slow line can settle them.
            match.Use();
            match.World.Ticks(3);
        }

        match.World.Ticks(10);
        // The charges are read from the player's own inventory after the last returns have come
        // in. A return that was lost or counted twice would leave another number than 2.
        Assert.Equal(2, match.Player.Run(() => own.CheckForCharges(InventorySlotType.Special)));
    }

    /// <summary>
    /// Looks the status up by name in the configuration to get its key, and asks the server's copy
    /// of the foe. A renamed status would make this throw rather than return false.
    /// </summary>
    private static bool Stinks(SpecialMatch match, HealthController foe) => match.OnServer(() => foe.GetComponent<StatusSystem>()!.HasBehaviourActive(
        GameCore.Config.Find<StatusSystemConfig>()!.StatusExecutionOrder.Find(static status => status.Name == "StinkyStatusBehaviour")!.BehaviourKey));
}
