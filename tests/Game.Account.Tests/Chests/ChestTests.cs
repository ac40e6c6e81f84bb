/*
 * Checks the timing of chests won in matches and of free chests. ChestRules starts, queues, speeds
 * up and empties chests, and MetagameChest reads their state for a given time from stored
 * timestamps. The constructor leaves the first chest unlocking and gives the player a
 * subscription, so that each test can queue a second chest behind it.
 */
using Game.Account.Chests;
using Game.Account.Configuration;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Tests.Chests;

public sealed class ChestTests
{
    private const long Now = 10_000;

    private readonly PlayerAccount _account = new(new MetagameConfigCollection(
        new ConfigGameInfo
        {
            ConfigMissions = new ConfigMissions { ActivationDate = 5000 },
            ConfigChest = new ConfigChest
            {
                Groups = { ["default"] = new ConfigChestGroup { Types_ = { ["hour"] = new ConfigChestType { SecondsToOpen = 3600 }, ["day"] = new ConfigChestType { SecondsToOpen = 86_400 } } } },
                ConfigMatchChests = new ConfigMatchChestGlobal { UnitsToGain = 10 },
            },
        },
        Now));

    public ChestTests()
    {
        // Slot 0 is started below and ends at Now + 3600. Slot 1 is an empty place, and slots 2
        // and 3 hold locked chests.
        _account.Chests.Data.MatchChests.Add([new DataChest { Type = "hour" }, new DataChest(), new DataChest { Type = "day" }, new DataChest { Type = "hour" }]);
        ChestRules.StartUnlocking(_account, 0, Now);
        _account.Subscription.Data.ExpiresAt = uint.MaxValue;
    }

    [Fact]
    public void Only_chests_of_subscribers_can_wait()
    {
        // A subscription that expires at this very second no longer counts.
        _account.Subscription.Data.ExpiresAt = (ulong)Now;
        Assert.Throws<RequestException>(() => ChestRules.Enqueue(_account, 2, Now));
        Assert.True(this[2].IsLocked);
    }

    [Fact]
    public void A_chest_unlocks_after_the_one_for_which_it_waits()
    {
        // 600 seconds have passed, so the first chest needs 3000 more. The queued one waits for
        // those and then takes its own full day, so its remaining time does not shrink while it
        // waits.
        ChestRules.Enqueue(_account, 2, Now + 600);
        var chest = this[2];

        Assert.Equal((true, 86_400, 3000 + 86_400), (chest.IsOnQueue(Now + 600), chest.GetRemainingTime(Now + 600), chest.GetRemainingTimeOnQueue(Now + 600)));
        Assert.Equal((true, false), (chest.IsUnlocking(Now + 3600), this[0].IsUnlocking(Now + 3600)));
        Assert.Equal((false, true), (chest.IsUnlocked(Now + 3600 + 86_399), chest.IsUnlocked(Now + 3600 + 86_400)));
    }

    [Theory]
    [InlineData(0, Now)] // a chest is being unlocked there already
    [InlineData(1, Now)] // no chest there
    [InlineData(3, Now)] // another chest waits already
    [InlineData(9, Now)] // no such slot
    public void Only_one_locked_chest_can_wait(int slot, long now)
    {
        ChestRules.Enqueue(_account, 2, now);

        // Slot 3 holds a locked chest, yet it can neither wait nor start, since slot 2 waits and
        // slot 0 is unlocking.
        Assert.Throws<RequestException>(() => ChestRules.Enqueue(_account, slot, now));
        Assert.Throws<RequestException>(() => ChestRules.StartUnlocking(_account, slot, now));
    }

    [Fact]
    public void When_a_chest_is_opened_early_the_next_begins_at_once()
    {
        ChestRules.Enqueue(_account, 2, Now);

        // Emptying slot 0 must also move the waiting chest's start from Now + 3600 to Now + 100,
        // or it would go on waiting for a chest that is gone.
        ChestRules.Empty(this[0], [], Now + 100);

        Assert.Equal((true, false, 86_400), (this[0].IsNull, this[2].IsOnQueue(Now + 100), this[2].GetRemainingTime(Now + 100)));
    }

    [Fact]
    public void Help_shortens_the_waiting_as_well_but_never_into_the_past()
    {
        ChestRules.Enqueue(_account, 2, Now);

        ChestRules.SpeedUp(_account, 3000, Now + 900);

        // The first chest would end at Now + 600, which is past, so it stops at the current time,
        // as does the start of the waiting chest. The waiting chest's end still moves by the full
        // 3000.
        Assert.Equal((Now + 900, Now + 900, Now + 600 + 86_400), (this[0].UnlockTimestamp, this[2].QueueTimestamp, this[2].UnlockTimestamp));
    }

    [Fact]
    public void Won_chests_take_the_empty_places_and_are_lost_without_one()
    {
        ChestRules.AddUnits(_account, 13);
        // The win fills the empty slot 1 and uses its own 60 seconds instead of the type's day.
        // All 13 units go, though 10 are enough.
        ChestRules.Win(_account, "day", 3, secondsToOpen: 60);

        Assert.Equal((3, true, 60, 0u), (this[1].League, this[1].IsNew, this[1].TotalSecondsToOpen, _account.Chests.Data.MatchChestUnits));

        ChestRules.AddUnits(_account, 13);
        // No place is free, so the chest is lost, but the units are used up all the same and the
        // earlier chest is no longer new.
        ChestRules.Win(_account, "day", 3, secondsToOpen: 0);
        Assert.Equal((false, 0u), (this[1].IsNew, _account.Chests.Data.MatchChestUnits));
    }

    [Theory]
    [InlineData(-20)]
    [InlineData(500)]
    public void An_opened_free_chest_comes_back_after_the_last(long second)
    {
        _account.Chests.Data.FreeChests.Add([new DataChest { Type = "hour", UnlockTimestamp = Now - 50 }, new DataChest { Type = "hour", UnlockTimestamp = (ulong)(Now + second) }]);

        ChestRules.Empty(ChestRules.FindFreeChest(_account)!, [], Now);

        // The opened chest leaves the list and a new one joins its end, 3600 seconds after the
        // last chest or after now, whichever is later: Now + 3600 for -20 and Now + 4100 for 500.
        Assert.Equal([Now + second, Math.Max(Now, Now + second) + 3600], _account.Chests.Data.FreeChests.Select(static chest => (long)chest.UnlockTimestamp));
    }

    /// <summary>
    /// Looks the slot up anew on every use, so tests see the state after the latest rule.
    /// </summary>
    private MetagameChest this[int slot] => ChestRules.Find(_account, ChestType.MatchChest, slot)!;
}
