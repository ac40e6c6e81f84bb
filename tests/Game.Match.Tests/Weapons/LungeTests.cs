/*
 * Checks how far a thrust carries a lion where land meets water. Lunge sets up the match, lays the
 * same map on each side, lets the lion run if asked, thrusts and waits 40 ticks. It returns the
 * match for the caller to examine and dispose of.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Weapons;

/// <summary>A lion thrusts its spear towards a lake that begins two units ahead.</summary>
public sealed class LungeTests
{
    private const int Shore = 2;

    [Theory]
    [InlineData(0.04, "")]
    [InlineData(0.2, "")]
    [InlineData(0.04, "host")]
    public void It_ends_on_the_shore_and_strikes_who_swims_there(double delay, string what)
    {
        using var match = Lunge(what, delay);
        // The lion must stop between 1 and 1.8, before the shore at 2, and still hit the foe at
        // 3.5.
        Assert.InRange(match.Position.X, Shore - 1, Shore - 0.2f);
        Assert.True(Assert.Single(match.AreHurt));
        AssertSeenWhereItIs(match);
    }

    /// <summary>The lion's last steps are still on their way to the server when it attacks, and take it into the water.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(12)]
    public void It_takes_nobody_further_who_has_run_into_the_water(int ticksOfRun)
    {
        using var match = Lunge("", 0.04, ticksOfRun);
        // The run alone takes the lion past the shore. A thrust that still moved it would carry it
        // beyond 2.7.
        Assert.InRange(match.Position.X, Shore, Shore + 0.7f);
    }

    /// <summary>The lion is on a bridge, or can use its weapons in the water as well.</summary>
    [Theory]
    [InlineData("bridge")]
    [InlineData("flies")]
    [InlineData("walks on water")]
    public void It_crosses_water_for_who_need_not_swim(string what)
    {
        using var match = Lunge(what, 0.04);
        Assert.True(match.Position.X > Shore + 1, $"{match.Position}");
        AssertSeenWhereItIs(match);
    }

    private static SpecialMatch Lunge(string what, double delay, int ticksOfRun = 0)
    {
        // Lengths 0 and 4 stand for "" and "host", where the foe swims ahead. In the other cases
        // he is far to the side, out of the way.
        var foe = what.Length is 0 or 4 ? new Vector3(Shore + 1.5f, 0, 0) : new Vector3(0, 0, 20);
        var match = new SpecialMatch("Lion", what == "host", delay, rules: null, foe);
        match.TakeUpWeapon(InventorySlotType.FirstWeapon);
        match.World.Ticks(10);
        // The player's side moves the lion itself, too. Without the same map and exemptions there,
        // it would disagree with the server.
        foreach (var side in match.World.Sides)
        {
            side.Run(() =>
            {
                var lion = side.Find(match.Animal);
                if (what == "flies")
                    lion.GetComponent<GameInventoryController>()!.AddLockOriginImmunityToAllSkills(LockOrigin.Water);
                else if (what == "walks on water")
                    lion.SceneObject.AddComponent<ItemWalkOnWaterController>();

                // The bridge is tested before the water, so boxes that touch the strip between -1
                // and 1 are wood beyond the shore as well.
                side.Core.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, box =>
                    new BiomeTuple(what == "bridge" && box is { Down: < 1, Up: > -1 } ? BiomeType.Wood : box.Left >= Shore ? BiomeType.Water : BiomeType.Sand, 0));
            });
        }

        match.Run(Vector2.UnitX, ticksOfRun);
        Assert.True(match.Shoot(InventorySlotType.FirstWeapon));
        match.World.Ticks(40);
        return match;
    }

    private static void AssertSeenWhereItIs(SpecialMatch match)
    {
        Assert.All(match.World.Sides, side => Assert.Equal(match.Position.X, side.Run(() => side.Find(match.Animal).Transform.Position.X), 0.05f));
        // The player's side must have foreseen the whole thrust, without a single correction.
        Assert.Equal(0, match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<MovementController>()!.CorrectionCount));
    }
}
