/*
 * Checks that the turtle's shell blocks damage and movement, what ends it and how long the next
 * use must wait, and whether a turtle and a fox can still fight while they swim. The tests drive a
 * SpecialMatch by ticks, 20 to the second, and compare the server's state with what the spectators
 * were shown. Hit takes the first foe as the source of its damage, so a test that calls it must
 * create the match with a foe.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class TurtleTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_harms_it_in_its_shell_and_it_goes_nowhere(bool host)
    {
        using var match = new SpecialMatch("Turtle", host, new Vector3(3, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(10);
        Assert.True(match.OnServer(() => match.Animal.SceneObject.IsImmune));
        var place = match.Position;
        // The hit and the run end about 30 ticks after the use, well within the 70 ticks of the
        // shell, so full health and an unchanged place are due to the shell.
        match.OnServer(() => Hit(match));
        match.Run(Vector2.UnitX, 20);
        Assert.Equal(match.Of<HealthController>().MaxHealth, match.Of<HealthController>().CurrentHealth);
        Assert.Equal(place, match.Position);
        Assert.All(match.Spectators, side => Assert.Equal(["+Immunity"], match.Shown(side)));

        // The shell protects for 3.5 seconds. The cooldown is twice as long, plus one second.
        match.World.Ticks(50);
        Assert.All(match.Spectators, side => Assert.Equal(["+Immunity", "-Immunity"], match.Shown(side)));
        // A full shell of 70 ticks costs 20 + 2 * 70 = 160 ticks, which is 8 seconds. The
        // tolerance of 0.8 leaves room for the ticks that have passed since the shell opened.
        Assert.Equal(7 + 1, SecondsUntilReady(match), 0.8f);
        match.OnServer(() => Hit(match));
        Assert.True(match.Of<HealthController>().CurrentHealth < match.Of<HealthController>().MaxHealth);
        match.World.Ticks(20);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("cancel")]
    [InlineData("cancel", true)]
    [InlineData("shot")]
    [InlineData("death")]
    public void It_comes_out_early_and_can_hide_again_soon(string what, bool host = false)
    {
        using var match = new SpecialMatch("Turtle", host);
        Assert.True(match.Use());
        // About 13 ticks in the shell cost 20 + 2 * 13 = 46 ticks. Ten ticks later 36 of them are
        // left, or 1.8 seconds, which lies in the range checked below.
        match.World.Ticks(13);
        switch (what)
        {
            case "cancel":
                match.Cancel();
                break;
            case "shot":
                // The shot is reported on each side of the match, to that side's own object for
                // the turtle.
                foreach (var side in match.World.Sides)
                    side.Run(() => Array.ForEach(side.Find(match.Animal).GetComponents<Game.Match.Weapons.IShootable>(), static shot => shot.OnPlayerShot(SkillCategory.Gun, SkillSubCategory.None, 0, 0)));
                break;
            default:
                match.Suffer(what);
                break;
        }

        match.World.Ticks(10);
        Assert.False(match.OnServer(() => match.Animal.SceneObject.IsImmune));
        Assert.All(match.Spectators, side => Assert.Equal(["+Immunity", "-Immunity"], match.Shown(side)));
        Assert.InRange(SecondsUntilReady(match), 0.5f, 2.5f);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("Turtle", true)]
    [InlineData("Fox", false)]
    public void It_fights_on_in_the_water(string animal, bool fights)
    {
        using var match = new SpecialMatch(animal);
        match.OnServer(() =>
        {
            Assert.True(match.Of<GameInventoryController>().AddSkill(Runtime.Current.Get<AssetDatabase>().Load<SkillObject>("Bow")!.GetSkillProfile(SkillRarity.Rare)!, out _));
            foreach (var swimmer in match.Animal.GetComponents<ILake>())
                swimmer.StartSwimming();
        });
        match.World.Ticks(10);
        match.OnServer(() =>
        {
            var inventory = match.Of<GameInventoryController>();
            // The bow can land in the first or the third weapon slot, so the test looks where it
            // went before it asks about the lock.
            var bow = inventory.GetSkillInSlot(InventorySlotType.FirstWeapon) != null ? InventorySlotType.FirstWeapon : InventorySlotType.ThirdWeapon;
            Assert.Equal(fights, !inventory.IsSlotLocked(bow));
            Assert.Equal(fights, !inventory.IsSlotLocked(InventorySlotType.Special));
        });
    }

    /// <summary>
    /// Both values are ticks. The wait starts at 20 and grows by two for each tick hidden: 60 gives
    /// 20 + 2 * 60 = 140.
    /// </summary>
    [Theory]
    [InlineData(0, 20)]
    [InlineData(60, 140)]
    public void The_longer_it_hides_the_longer_it_waits(int ticks, int cooldown) => Assert.Equal(cooldown, ImmunityController.GetTicksCooldownBasedOnTimePassed(ticks));

    private static void Hit(SpecialMatch match) =>
        match.Of<HealthController>().TakeDamage(100, match.Foes[0].SceneObject, ChangeHealthOrigin.DamageBow, false, false);

    private static float SecondsUntilReady(SpecialMatch match) =>
        match.OnServer(() => match.Of<GameInventoryController>().RemainingTimeToUseSkill(InventorySlotType.Special)) / 20f;
}
