/*
 * Checks that a requested exchange gives a player the weapon that was nearest when he asked, on a
 * host as well as on a dedicated server. The player holds an epic weapon, with an uncommon and a
 * rare one on either side of him. He asks on his own side, the server carries out the exchange,
 * and the test then compares both sides. If the chosen weapon disappears first, he must keep his
 * own and not receive the other.
 */
using System.Numerics;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Drops;

/// <summary>Two weapons of the same kind lie at a player's feet. Neither of them is better than the player's own.</summary>
public sealed class ExchangeTests
{
    private const InventorySlotType Slot = InventorySlotType.FirstWeapon;

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    [InlineData(false, true)]
    public void He_gets_the_marked_one_or_none(bool isHost, bool isSomebodyFaster)
    {
        // A hosted match already has Ann as a player. A dedicated one starts without her, so she
        // joins two lines below.
        var (match, ann) = isHost ? OpenMatch.Hosted("ann") : (OpenMatch.Dedicated(), null!);
        using var _ = match;
        ann ??= match.Join("ann");
        // The server's object for Ann. Her own side is reached through ann.Inventory, and the test
        // needs both.
        var own = match.ServerSide.Run(() => match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!);
        var inventory = own.GetComponent<GameInventoryController>()!;

        // Other players would pick up the weapons.
        foreach (var other in match.Referee.PlayersCollection.AllInGamePlayers.Where(player => player != own))
            Move(other, 30);

        var (far, near) = match.ServerSide.Run(() =>
        {
            inventory.AddSkillInSlot(Slot, New(SkillRarity.Epic));
            return (Lay(SkillRarity.Uncommon, 0.7f), Lay(SkillRarity.Rare, -0.4f));
        });
        match.Wait(1);
        Assert.True(ann.Inventory.GetInventoryPossibleExchange(Slot));

        ann.Side.Run(() => ann.Inventory.ForceInventoryExchange(Slot));
        if (isSomebodyFaster)
            match.ServerSide.Run(() => ServerSpawnController.UnSpawn(near.SceneObject));

        // The player may move a little meanwhile.
        Move(own, 0.3f);
        // Waits in steps of 0.1, at most 40 of them, and stops once the weapon changes. When the
        // rare one was removed it should not change, so the loop then runs to its end.
        for (var i = 0; i < 40 && inventory.GetSkillInSlot(Slot)!.Rarity == SkillRarity.Epic; i++)
            match.Wait(0.1);

        match.Wait(0.3);
        // The step of 0.3 left the uncommon weapon 0.4 away and the rare one 0.7, the reverse of
        // before. The rare one is still expected, so the choice must date from the request.
        Assert.Equal(isSomebodyFaster ? SkillRarity.Epic : SkillRarity.Rare, inventory.GetSkillInSlot(Slot)!.Rarity);
        Assert.Equal(SkillRarity.Uncommon, far.SkillProfile!.Rarity);
        // Something is still on offer at her feet, but the request itself must be cleared, or it
        // could trigger another exchange.
        Assert.Equal((true, false), (ann.Inventory.GetInventoryPossibleExchange(Slot), ann.Inventory.GetInventoryForceExchange(Slot)));

        void Move(SceneObject player, float x) =>
            match.ServerSide.Run(() => player.GetComponent<MovementController>()!.SyncWarp(player.Transform.Position + new Vector3(x, 0, 0)));

        // Takes the kind of weapon from what the slot supports, so that the three weapons compete
        // for the same slot.
        SkillProfile New(SkillRarity rarity) => GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(Slot)).GetSkillProfile(rarity)!;

        DroppableController Lay(SkillRarity rarity, float x)
        {
            var made = GameCore.Instance!.SceneObjectFactory.Instantiate<DroppableController>(own.Transform.Position + new Vector3(x, 0, 0), Quaternion.Identity);
            made.SetSkillProfile(New(rarity), DropOrigin.Death, 0);
            ServerSpawnController.SpawnObject(made.SceneObject);
            return made;
        }
    }
}
