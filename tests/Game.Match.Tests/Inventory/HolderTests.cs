/*
 * Checks GameInventoryHolder, which passes on the state and events of whichever inventory is set
 * as its Behaviour. The first test follows the player's own fighter, on a client and on a host,
 * through picking up and using items. The second sets another player's fighter, which can be read
 * but not used.
 */
using Game.Match.Inventory;
using Game.Match.Tests.Analytics;

namespace Game.Match.Tests.Inventory;

public sealed class HolderTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_client_follows_its_own_player(bool host)
    {
        using var world = new FighterWorld(clients: host ? 0 : 1, host: host);
        // On a host the player and the server share one side, so the holder must live there;
        // otherwise it lives on the first client.
        var side = host ? world.Match.Server : world.Match.Clients[0];
        var heard = new List<string>();
        var rebuilt = 0;
        var collected = side.Run(static () => new Heard("DroppableCollectAction", "weaponName", "rarity", "numberOfDropsCollected"));
        var holder = side.Run(static () => new GameInventoryHolder());
        holder.OnAddOrUseMedKit += (added, before) => heard.Add($"{FighterWorld.NameOf(added)}<{FighterWorld.NameOf(before)}");
        holder.OnAddOrUseConsumable += (_, _) => heard.Add("consumable");
        // A holder without a Behaviour answers with defaults instead of throwing. The maximum
        // number of charges is then 1, not 0.
        Assert.Equal((false, 0, 1, false, 0, false), State());

        side.Run(() =>
        {
            // Setting, clearing and setting again must leave one subscription. If the first
            // remained, the item events in heard would appear twice.
            holder.Behaviour = world.Own;
            holder.Behaviour = null;
            holder.Behaviour = world.Own;
            holder.AddStartHandler(() => rebuilt++);
        });
        world.Add("Bandage");
        // Ticks between the two items bring them to the client one after the other, which fixes
        // the order of the events.
        world.Match.Ticks(4);
        world.Add("Trap");
        world.Match.Ticks(4);
        // The Trap's maxCharges of 2 gives both charge counts, and the three available weapons are
        // the bow, bomb and gun styles of the template.
        Assert.Equal((true, 2, 2, true, 3, true), State());

        world.OnServer(fighter => fighter.UseSkillInSlot(InventorySlotType.FirstMedKit, world.Match.Server.Tick, removeAfterUse: true));
        side.Run(() => world.Own.AddFourthWeapon(world.Own.FirstWeaponBehaviour!));
        world.Match.Ticks(4);
        // The added skill stands before "<" and the former one after it: "MedKit<" is a pickup
        // into an empty slot, "<MedKit" a use that empties it.
        Assert.Equal(["MedKit<", "consumable", "<MedKit"], heard);
        // The last number counts pickups and rises from 1 to 2. Using up the bandage reports no
        // further collection.
        Assert.Equal(["MedKit None 1", "Consumable None 2"], collected.Events);
        Assert.Equal(2, rebuilt);

        (bool, int, int, bool, int, bool) State() => side.Run(() => (
            holder.HasSkillInSlot(InventorySlotType.FirstConsumable),
            holder.GetNumberOfCharges(InventorySlotType.FirstConsumable),
            holder.GetMaxCharges(InventorySlotType.FirstConsumable),
            holder.CanUseSkillInSlot(InventorySlotType.FirstConsumable),
            holder.GetAvailableWeapons().Count,
            holder.CanAimSkillInSlot(InventorySlotType.FirstConsumable)));
    }

    [Fact]
    public void Who_is_watched_shows_but_does_not_act()
    {
        using var world = new FighterWorld(clients: 2);
        world.Add("Bandage");
        world.Match.Ticks(4);
        world.Match.Clients[1].Run(() =>
        {
            // The fighter belongs to the first client, so the second sees the bandage in its slot
            // but may not use it.
            var holder = new GameInventoryHolder() { Behaviour = world.Match.Clients[1].Find(world.Fighter) };
            Assert.True(holder.TryGetSkillInSlot(InventorySlotType.FirstMedKit, out _));
            Assert.False(holder.CanUseSkillInSlot(InventorySlotType.FirstMedKit));
        });
    }
}
