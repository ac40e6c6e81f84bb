/*
 * Checks which weapon a player's animal is seen to hold, on the player's own client and on an
 * opponent's. The tests give out weapons on the server with TakeUp, send input from a client, let
 * time pass and then ask HeldBy. HeldBy looks up the viewer's own copy of the animal and turns the
 * index in its renderer, 1 or 2, into a slot; other indexes become None. The waits between the
 * steps belong to the tests, since news has to travel between the sides.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;

namespace Game.Match.Tests.Players;

/// <summary>Animals hold the weapon that they used last. Opponents judge a fight by it.</summary>
public sealed class ShownWeaponTests
{
    private const InventorySlotType First = InventorySlotType.FirstWeapon;
    private const InventorySlotType Second = InventorySlotType.SecondWeapon;

    /// <summary>On a slow line, the server's answer to the first shot arrives after the second one.</summary>
    [Fact]
    public void A_player_who_changes_weapons_fast_holds_the_latest_one()
    {
        using var match = OpenMatch.Dedicated(delay: 0.15);
        var ann = match.Join("ann");
        match.WaitForStart();
        // Weapons are given on the server, and the wait that follows lets the clients hear of them
        // before the first shot.
        match.ServerSide.Run(() => TakeUp(Of(match, "ann"), First, Second));
        match.Wait(2);
        ann.Do(static input => input.ShootInput(Vector2.UnitX, First, canceled: false));
        match.Wait(0.15);
        // Checked so soon to show that the client has switched to the first weapon before the
        // second shot goes out.
        Assert.Equal(First, HeldBy(ann, ann.Own!));

        ann.Do(static input => input.ShootInput(Vector2.UnitX, Second, canceled: false));
        match.Wait(0.15);
        // Looks 30 times, 0.05 seconds apart, which makes 1.5 seconds or ten times the delay. A
        // late answer to the first shot that turned the weapon back even briefly would be caught.
        for (var frames = 0; frames < 30; frames++)
        {
            Assert.Equal(Second, HeldBy(ann, ann.Own!));
            match.Wait(0.05);
        }
    }

    /// <summary>Only when the player comes out do others receive the weapon that he has picked up meanwhile.</summary>
    [Fact]
    public void Whoever_picks_up_a_weapon_in_a_bush_and_aims_another_one_comes_out_with_that()
    {
        using var match = OpenMatch.Dedicated();
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.WaitForStart();
        match.ServerSide.Run(() =>
        {
            TakeUp(Of(match, "ann"), First);
            Of(match, "ann").GetComponent<MovementController>()!.SyncWarp(Vector3.Zero);
            Of(match, "bob").GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, 12));
        });
        match.Wait(2);
        // Sets the starting point: without it, the same answer further down could not be told from
        // a weapon that bob never saw.
        Assert.Equal(First, HeldBy(bob, ann.Own!));

        // All sides get the same configuration, so that its Id can take the bush away again on
        // each of them.
        var bush = new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true };
        foreach (var side in match.Sides)
            side.Run(() => side.Find(ann.Own!).GetComponent<VisibilityController>()!.InjectConfiguration(bush));

        match.Wait(3);
        match.ServerSide.Run(() => TakeUp(Of(match, "ann"), Second));
        match.Wait(1);
        // The second weapon is in ann's inventory on the server now, but bob must still see the
        // first one.
        Assert.Equal(First, HeldBy(bob, ann.Own!));

        ann.Do(static input => input.AimInput(Vector2.UnitX, First, isCancelling: false, canUse: true));
        match.Wait(1);
        foreach (var side in match.Sides)
            side.Run(() => side.Find(ann.Own!).GetComponent<VisibilityController>()!.RemoveConfiguration(bush.Id));

        match.Wait(1);
        // Proves that news of the second weapon has reached bob. The first weapon in ann's hand is
        // therefore her latest choice and not just an old picture.
        Assert.True(bob.Side.Run(() => bob.Side.Find(ann.Own!).GetComponent<GameInventoryController>()!.HasSkillInSlot(Second)));
        Assert.Equal(First, HeldBy(bob, ann.Own!));
    }

    private static SceneObject Of(OpenMatch match, string name) => match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject(name)!;

    private static void TakeUp(SceneObject player, params InventorySlotType[] slots)
    {
        var inventory = player.GetComponent<GameInventoryController>()!;
        // Goes from the slot to its category, to the first skill of that category and to its epic
        // profile. The result of AddSkill is asserted, so a weapon that is not taken fails here
        // and not later as a puzzling picture.
        foreach (var slot in slots)
            Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Epic)!, out _));
    }

    /// <summary>The slot of the weapon that one player sees in the hand of another one.</summary>
    private static InventorySlotType HeldBy(Visitor viewer, PlayerController player) => viewer.Side.Run(() =>
        viewer.Side.Find(player).GetComponent<PlayerRendererController>()!.Character!.Weapons.CurrentIndex switch { 1 => First, 2 => Second, _ => InventorySlotType.None });
}
