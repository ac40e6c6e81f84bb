/*
 * Tests a dash that is charged while the input is held. Open gives the animal such a skill on the
 * server, waits for the client to receive it and returns the client's input holder; the tests
 * press and release through this holder and then read position, locks and usability from the
 * match. The player is rooted while he charges, so the release and each interruption tested here
 * must free him.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Tests.Specials;

public sealed class ChargedDashTests
{
    /// <summary>
    /// A full charge takes 20 ticks. The claim of 5 seconds after only 6 ticks may carry him 4.5 at
    /// most, less than the 5 that the full charge must reach, so the claim alone wins nothing. A
    /// claim of 0 after 10 ticks stays within 2.
    /// </summary>
    [Theory]
    [InlineData(0f, 10, 0.3f, 2f)]
    [InlineData(5f, 30, 5f, 12f)]
    [InlineData(5f, 6, 0.3f, 4.5f)]
    public void The_dash_goes_farther_the_longer_it_was_charged_whatever_the_player_says(float saidSeconds, int ticks, float least, float most)
    {
        using var match = Open(out var holder);
        match.Player.Run(() => holder.SpecialInputDown(Vector2.UnitX));
        match.World.Ticks(ticks / 2);
        var start = match.Position.X;
        // He tries to run during the second half of the charge and must stay in place. The skill
        // still counts as usable then, and no longer does after the release.
        match.Run(Vector2.UnitX, ticks / 2);
        Assert.Equal(start, match.Position.X, 0.1f);
        Assert.True(CanUse(match));

        match.Player.Run(() => holder.SpecialInputUp(Vector2.UnitX, saidSeconds));
        match.World.Ticks(20);
        Assert.InRange(match.Position.X - start, least, most);
        Assert.False(CanUse(match));
        Assert.False(match.World.Server.Run(() => match.Of<MovementController>().IsLocked));
    }

    /// <summary>A player who is stunned or knocked down while charging must be able to walk afterwards.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_stays_rooted(bool falls)
    {
        using var match = Open(out var holder);
        match.Player.Run(() => holder.SpecialInputDown(Vector2.UnitX));
        match.World.Ticks(10);
        Assert.True(match.Of<DashCharge>().Exists());
        match.OnServer(() =>
        {
            if (falls)
                ((IHealth)match.Of<DashCharge>()).OnFall();
            else
                match.Of<GameInventoryController>().LockInventory(LockOrigin.Stun, 200, 0);
        });
        match.World.Ticks(4);
        // After a fall no release is sent, so he must be freed without one. After a stun the
        // release comes late, when the charge was already interrupted.
        if (!falls)
            match.Player.Run(() => holder.SpecialInputUp(Vector2.UnitX, 1));

        match.World.Ticks(10);
        var start = match.Position.X;
        match.Run(Vector2.UnitX, 20);
        Assert.True(match.Position.X > start + 1);
    }

    private static bool CanUse(SpecialMatch match) => match.World.Server.Run(() => match.Of<GameInventoryController>().CanUseSkill(InventorySlotType.Special));

    private static SpecialMatch Open(out GameInputHolder holder)
    {
        var match = new SpecialMatch("Kangaroo");
        match.OnServer(() =>
        {
            var inventory = match.Of<GameInventoryController>();
            var data = inventory.GetSkillInSlot(InventorySlotType.Special)!.SkillData.Copy();
            data.Set((byte)SkillSubCategory.ChargedDash, NetworkDataType.SubCategory);
            data.Set(-1, NetworkDataType.AbilityGraphId);
            data.Set((short)20, NetworkDataType.ChargedDashTicks);
            data.Set(8f, NetworkDataType.DashMin);
            data.Set(40f, NetworkDataType.Dash);
            Assert.True(inventory.AddSkill(new SkillProfile(data), out _));
        });
        // These ticks bring the new skill to the client, whose input holder is used next.
        match.World.Ticks(6);
        holder = match.Player.Run(() => new GameInputHolder { Behaviour = match.Player.Find(match.Animal).GetComponent<GameInputController>() });
        return match;
    }
}
