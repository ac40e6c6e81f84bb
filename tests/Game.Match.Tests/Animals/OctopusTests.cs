/*
 * Plays whole matches with an octopus and checks whom its ink blinds, for how long, and what
 * happens when other events cut in. Each test builds a SpecialMatch, uses the special, advances
 * the world by ticks and compares the blindness of the foes, on the server or on all sides. One
 * further test looks at the inventory instead and finds a spear slot as fourth weapon.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class OctopusTests
{
    private static readonly Vector3 InCloud = new(8, 0, 1);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Its_ink_blinds_those_who_are_in_it_and_a_little_longer(bool host)
    {
        using var match = new SpecialMatch("Octopus", host, InCloud, new Vector3(0, 0, 5));
        Assert.True(match.Use());
        match.World.Ticks(30);
        Assert.All(match.World.Sides, side => Assert.Equal([true, false], AreBlind(match, side)));
        // The same foe is slowed as well while in the cloud, so its speed lies below its raw
        // speed.
        Assert.True(match.OnServer(() => match.Foes[0].GetComponent<MovementController>() is { } movement && movement.Speed < movement.RawSpeed));

        // The warp takes the first foe out of the cloud at once. It is still blind 15 ticks later
        // and sees again after 55, which pins the afterglow between these two.
        match.OnServer(() => match.Foes[0].GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, -9)));
        match.World.Ticks(15);
        Assert.Equal([true, false], AreBlind(match, match.World.Server));
        match.World.Ticks(40);
        Assert.All(match.World.Sides, side => Assert.Equal([false, false], AreBlind(match, side)));
        match.World.Ticks(50);
        Assert.All(match.Spectators, side => Assert.Equal(["+InkBlob 0", "-InkBlob 0"], match.Shown(side)));
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(40, false)]
    public void Its_cloud_goes_with_it_but_ink_in_the_air_still_lands(int ticks, bool blinds)
    {
        // After 4 ticks the ink is still flying, so it lands after the death and blinds the foe.
        // After 40 ticks the cloud already lies there and vanishes with its owner, so 20 ticks
        // later the foe can see.
        using var match = new SpecialMatch("Octopus", foes: InCloud);
        Assert.True(match.Use());
        match.World.Ticks(ticks);
        match.Suffer("death");
        match.World.Ticks(20);
        Assert.Equal([blinds], AreBlind(match, match.World.Server));
        match.World.Ticks(130);
        match.AssertNothingLeft();
    }

    [Fact]
    public void Who_stands_in_its_last_cloud_sees_again_when_there_is_another_one()
    {
        using var match = new SpecialMatch("Octopus", foes: InCloud);
        Assert.True(match.Use());
        match.World.Ticks(30);
        // Each side has its own copy of the animal, so the cooldown is reset on all of them before
        // the special is used again.
        foreach (var side in match.World.Sides)
            side.Run(() => side.Find(match.Animal).GetComponent<GameInventoryController>()!.ResetCooldown(InventorySlotType.Special));

        // The second shot goes the opposite way and cannot reach the foe at x = 8. Only the end of
        // the first cloud's effect can therefore change what it sees.
        Assert.True(match.Use(-Vector2.UnitX));
        match.World.Ticks(60);
        Assert.Equal([false], AreBlind(match, match.World.Server));
    }

    /// <summary>An owl's shots blind, too.</summary>
    [Fact]
    public void Who_is_in_its_cloud_stays_blind_when_another_blindness_ends()
    {
        using var match = new SpecialMatch("Octopus", foes: InCloud);
        Assert.True(match.Use());
        match.World.Ticks(30);
        // This blindness goes straight to the foe's StatusSystem, on top of the one from the
        // cloud. Ten ticks later the foe must still be blind, so the end of one must not lift the
        // other.
        match.OnServer(() => match.Foes[0].GetComponent<StatusSystem>()!.Apply(
            Runtime.Current.Get<AssetDatabase>().Main.Load<StatusBehaviour>("BlindStatusBehaviour")!, 5, null, new Dictionary<string, float> { [StatusAttributes.Radius] = 1 }, EffectType.Blind));
        match.World.Ticks(10);
        Assert.Equal([true], AreBlind(match, match.World.Server));
    }

    [Fact]
    public void It_has_a_hand_for_a_fourth_weapon()
    {
        using var match = new SpecialMatch("Octopus", foes: new Vector3(9, 0, 0));
        Assert.All(match.World.Sides, side => side.Run(() =>
        {
            var inventory = side.Find(match.Animal).GetComponent<GameInventoryController>()!;
            Assert.Equal(SkillCategory.Spear, inventory.GetSupportedCategory(InventorySlotType.FourthWeapon));
            Assert.True(inventory.HasFreeSlotOfCategory(SkillCategory.Spear));
        }));
    }

    /// <summary>
    /// ToArray reads the values inside side.Run. Without it the lazy query would run only when the
    /// assertion enumerates it, outside that side's context.
    /// </summary>
    private static IEnumerable<bool> AreBlind(SpecialMatch match, MatchSide side) =>
        side.Run(() => match.Foes.Select(foe => side.Find(foe).GetComponent<VisibilityController>()!.IsBlind).ToArray());
}
