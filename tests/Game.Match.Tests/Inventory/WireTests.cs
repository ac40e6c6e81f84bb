/*
 * Pins the bytes that an inventory writes, both the full state for a newcomer and the short one
 * after a change. State runs OnSerialize on the server and returns the bytes, which the tests read
 * back field by field or compare as hex. A failure here means that the format has changed, and
 * reader and writer must change together.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Guards;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Tests.Inventory;

/// <summary>All clients rely on this order of an inventory's state.</summary>
public sealed class WireTests
{
    [Fact]
    public void Who_comes_new_gets_the_locks_twice_and_then_the_slots()
    {
        using var world = new FighterWorld(clients: 0);
        world.Add("Trap");
        world.OnServer(static fighter => fighter.LockInventory(LockOrigin.Trap, 5, 0));
        var reader = new NetworkReader(State(world, world.Fighter, forceAll: true));
        // The same table is written twice: a count, then for each lock its origin and two
        // integers. The integers are read just to move on.
        for (var table = 0; table < 2; table++)
        {
            Assert.Equal((1, (byte)LockOrigin.Trap), (reader.ReadByte(), reader.ReadByte()));
            reader.ReadInt32();
            reader.ReadInt32();
        }

        // Each of the ten slots is read, empty or not, because every read moves the reader
        // forward. The query reads while it is enumerated, so it must be enumerated once. The
        // numbers are positions in the stream and not slot numbers: the special comes at 0, though
        // FighterWorld.Held prints it as 1.
        Assert.Equal([0, 5], Enumerable.Range(0, 10).Where(_ => reader.ReadBytesWithSize() is { Length: > 0 }));
        Assert.Equal(4, reader.Remaining);
    }

    [Theory]
    [InlineData("Fighter", "00 F810 03")]
    [InlineData("Guard", "00 F810 03 F810")]
    [InlineData("Guard bow", "00 F91710 F91710 0200")]
    public void Changes_carry_their_mask(string change, string expected)
    {
        using var world = new FighterWorld();
        var inventory = change == "Fighter" ? world.Fighter : world.Spawn("Guard");
        // Lets the state from spawning go out first, so that just the change below is left to
        // write.
        world.Match.Ticks(5);
        world.Match.Server.Run(() =>
        {
            if (change == "Guard bow")
                ((GuardInventoryController)inventory).ChangeBehaviour(SkillCategory.Bow);
            else
                inventory.UpdateLastWeapon(InventorySlotType.ThirdWeapon);
        });
        // The spaces only make the expected bytes easier to read. No tick runs between the change
        // and this call, so the change has not been sent yet.
        Assert.Equal(expected.Replace(" ", "", StringComparison.Ordinal), Convert.ToHexString(State(world, inventory, forceAll: false)));
    }

    private static byte[] State(FighterWorld world, GameInventoryController inventory, bool forceAll) =>
        world.Match.Server.Run(() =>
        {
            var writer = new NetworkWriter();
            inventory.OnSerialize(writer, forceAll);
            return writer.ToArray();
        });
}
