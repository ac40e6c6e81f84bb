/*
 * Checks SkillLockDataSync, the table of locks by origin, on its own and without a match. A lock
 * has a first and a last tick, and the tick of the action that asked for it decides between locks
 * and unlocks. The table also tracks whether it must be sent, writes and reads itself as bytes,
 * and keeps the immunities of each slot. The last test checks the mapping from slots to aim locks.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Testing;

namespace Game.Match.Tests.Inventory;

public sealed class LockTests : RuntimeTest
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so every case starts with an
    /// empty table.
    /// </summary>
    private readonly SkillLockDataSync _locks = new();

    [Fact]
    public void An_unlock_outweighs_locks_asked_for_no_later()
    {
        _locks.RemoveLock(LockOrigin.Trap, 50);
        // The older unlock must not replace the one at 50. A lock asked for at 50 is still
        // ignored, while one asked for at 51 counts.
        _locks.RemoveLock(LockOrigin.Trap, 40);
        _locks.AddLock(LockOrigin.Trap, 60, 70, tickAction: 50);
        Assert.False(_locks.IsLockedOnTick(65));

        _locks.AddLock(LockOrigin.Trap, 60, 70, tickAction: 51);
        // Both ends belong to the lock: with 60 to 70, ticks 59 and 71 are free.
        Assert.Equal([false, true, true, false], new[] { 59, 60, 70, 71 }.Select(_locks.IsLockedOnTick));
    }

    [Fact]
    public void Stays_dirty_until_the_table_was_sent()
    {
        _locks.AddLock(LockOrigin.Trap, 1, 2, 0);
        _locks.Flush();
        // Repeating a lock that changes nothing does not make a flushed table dirty again.
        _locks.AddLock(LockOrigin.Trap, 1, 2, 0);
        Assert.False(_locks.IsDirty);

        _locks.AddLock(LockOrigin.Stun, 120, 160, 0);
        // The repeated lock must not clear the mark that the new stun lock has set, or that lock
        // would not be sent.
        _locks.AddLock(LockOrigin.Trap, 1, 2, 0);
        Assert.True(_locks.IsDirty);

        _locks.Flush();
        _locks.RemoveLock(LockOrigin.Trap, 5);
        Assert.True(_locks.IsDirty);
        // The removed Trap lock is no longer written. What is left is the stun lock from 120 to
        // 160, with the lowest byte of each number first.
        Assert.Equal("01 04 78000000 A0000000".Replace(" ", "", StringComparison.Ordinal), Written());
    }

    [Fact]
    public void Reading_replaces_the_table_and_keeps_the_first_of_two()
    {
        // This local lock is missing from the data read next, so it must vanish; GetEndTick gives
        // 0 for an origin without a lock. For Stun the end is 2, from the first of its two
        // entries.
        _locks.AddLock(LockOrigin.Water, 1, 2, 0);
        _locks.OnDeserializeDelta(new NetworkReader(Convert.FromHexString("0204010000000200000004030000000900000000")));

        Assert.Equal(2, _locks.GetEndTick(LockOrigin.Stun));
        Assert.Equal(0, _locks.GetEndTick(LockOrigin.Water));
    }

    [Fact]
    public void A_slot_is_locked_by_what_it_is_not_immune_to()
    {
        // With append, the table adds later immunities to this very list, as the check after the
        // second update shows. A caller must therefore not pass a list that others share.
        var immunities = new List<LockOrigin> { LockOrigin.Stun };
        _locks.UpdateSlotLockInfo(InventorySlotType.Special, immunities, append: true);
        _locks.AddLock(LockOrigin.Stun, 10, 20, 0);
        Assert.False(_locks.IsSlotLockedOnTick(InventorySlotType.Special, 15));
        Assert.False(_locks.IsLockedStunOnTick(InventorySlotType.Special, 15));
        Assert.True(_locks.IsLockedStunOnTick(InventorySlotType.FirstWeapon, 15));

        // Immunity to Stun does not help against Trap. At tick 15 both locks are active, and one
        // that the slot is not immune to is enough to lock it.
        _locks.AddLock(LockOrigin.Trap, 15, 20, 0);
        Assert.True(_locks.IsSlotLockedOnTick(InventorySlotType.Special, 15));

        _locks.UpdateSlotLockInfo(InventorySlotType.Special, [LockOrigin.Trap], append: true);
        Assert.False(_locks.IsSlotLockedOnTick(InventorySlotType.Special, 15));
        Assert.Equal([LockOrigin.Stun, LockOrigin.Trap], immunities);

        // Clearing the slot drops its immunities but not the locks, so both origins count again.
        _locks.ClearSlot(InventorySlotType.Special);
        Assert.True(_locks.IsSlotLockedOnTick(InventorySlotType.Special, 15));
    }

    /// <summary>Controls show a padlock then, but not during the player's own actions.</summary>
    [Theory]
    [InlineData(LockOrigin.Stun, true)]
    [InlineData(LockOrigin.PheromoneEssence, true)]
    [InlineData(LockOrigin.MeleeAttack, false)]
    public void A_slot_is_forbidden_while_others_prevent_its_use(LockOrigin origin, bool isForbidden)
    {
        _locks.AddLock(origin, 10, 20, 0);
        Assert.Equal(isForbidden, _locks.IsForbiddenOnTick(InventorySlotType.FirstWeapon, 15));
    }

    [Fact]
    public void Every_slot_that_aims_has_an_aim_lock()
    {
        foreach (var slot in Enum.GetValues<InventorySlotType>())
        {
            var origin = slot.ToAimLockOrigin();
            Assert.Equal(origin != LockOrigin.Unknown, origin.IsAimLocks());
        }

        // A slot without an aim lock maps to Unknown and logs a message. Four slots do so, None
        // being the first, so a new slot that cannot aim changes this count.
        Assert.Equal(4, Logged.Count);
        Assert.Equal("Aiming LockOrigin not found for InventorySlotType None", Logged[0].Text);
    }

    /// <summary>
    /// Writes the full table, not just the changes since the last flush.
    /// </summary>
    private string Written()
    {
        var writer = new NetworkWriter();
        _locks.OnSerializeAll(writer);
        return Convert.ToHexString(writer.Written);
    }
}
