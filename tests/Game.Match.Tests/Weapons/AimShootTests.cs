/*
 * Checks that an aim or burst begun by a client ends when its player dies or when the server
 * refuses it. The input starts on the player's own side. The outcome is then read where it
 * matters: shots on the server, the aim component on all sides, and the aim direction on another
 * client.
 */
using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

public sealed class AimShootTests
{
    private const InventorySlotType Bow = InventorySlotType.FirstWeapon;

    /// <summary>In matches with respawns, the component gets no other event at the player's death.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_killed_neither_shoots_on_nor_aims(bool returns)
    {
        // The delay of 100 seconds keeps the player from returning within the test when respawns
        // are on.
        using var match = new SpecialMatch("Frog", host: false, rules => (rules.ShouldRespawn, rules.RespawnDelayInSeconds) = (returns, 100), new Vector3(0, 0, 9));
        match.World.Register("ProjectileController");
        match.OnServer(() => Assert.True(match.Of<GameInventoryController>().AddSkill(
            GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Uncommon)!, out _)));
        match.World.Ticks(5);
        match.Player.Run(() => Own().AddInput(new AimShootCancelGameInput(Bow, Vector2.UnitX, canceled: false, 0), sendToServer: true, serverValidation: false));
        match.World.Ticks(8);
        // Shows that the burst is really running; without this, the zero further down would prove
        // nothing.
        Assert.NotEqual(0, CountShots());

        match.Suffer("death");
        // Leaves time for shots already in flight to disappear, so any that remain were fired
        // after the death.
        match.World.Ticks(12);
        Assert.Equal(0, CountShots());
        Assert.All(match.World.Sides, side => Assert.False(side.Run(() => side.Find(match.Animal).GetComponent<AimShootController>().Exists())));

        GameInputController Own() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!;
        int CountShots() => match.OnServer(static () => Runtime.Current.Scenes.FindAll<ProjectileController>().Count());
    }

    /// <summary>The end of the aim is a part of the refused input. Players who tap also begin the aim in the same tick.</summary>
    [Fact]
    public void Whose_burst_the_server_refuses_is_no_longer_seen_aiming_and_can_use_it_again()
    {
        using var match = new SpecialMatch("Frog");
        match.TakeUpWeapon(Bow);
        match.World.Ticks(5);
        var inputs = match.Player.Run(() => new GameInputHolder { Behaviour = match.Player.Find(match.Animal).GetComponent<GameInputController>() });
        // Holds the aim for eight ticks, long enough for the other client to see it.
        match.World.Ticks(8, () => match.Player.Run(() => inputs.AimWeapon(Vector2.UnitY, Bow, isCancelling: false)));
        var seen = match.World.Clients[1].Find(match.Animal).GetComponent<MovementController>()!;
        Assert.True(LooksBack());

        // The stun has to come first: the client then starts a burst that the server turns down.
        match.Suffer("stun");
        match.Player.Run(() => inputs.AutoAimInput(Bow));
        match.World.Ticks(10);
        Assert.False(LooksBack());
        // The refusal must also leave no cooldown on the player's own side, or he would wait for a
        // burst he never got.
        Assert.Equal(0, match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInventoryController>()!.GetCooldownTimePercentLeft(Bow)));

        // A negative dot product means the aim is more than 90 degrees away from where the body
        // faces.
        bool LooksBack() => Vector3.Dot(seen.AimDirection, seen.Transform.Forward) < 0;
    }
}
