using Game.Account.Ads;
using Game.Account.Events;
using Game.Account.Missions;
using Game.Account.PiggyBank;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Protos;

namespace Game.Account.Chests;

/// <summary>Unlocks the chests that players win in matches, one after the other, and gives the contents of all kinds of chests.</summary>
public static class ChestRules
{
    public static IEnumerable<MetagameChest> GetMatchChests(PlayerAccount account) => GetAll(account, ChestType.MatchChest);

    /// <summary>The chest in a slot; null if the slot does not exist.</summary>
    public static MetagameChest? Find(PlayerAccount account, ChestType origin, int slot) => GetAll(account, origin).ElementAtOrDefault(slot);

    /// <param name="name">The chest's id; or its type, which finds the first unopened chest of that type.</param>
    public static MetagameChest? FindShopChest(PlayerAccount account, string name) =>
        GetAll(account, ChestType.ShopChest).Where(chest => !chest.IsNull && (chest.ChestId == name || chest.Type == name)).OrderByDescending(chest => chest.ChestId == name).ThenBy(static chest => chest.IsOpened).FirstOrDefault();

    /// <summary>The free chest that is available first.</summary>
    public static MetagameChest? FindFreeChest(PlayerAccount account) => Find(account, ChestType.FreeChest, 0);

    public static MetagameChest? FindUnlocking(PlayerAccount account, long now) => GetMatchChests(account).FirstOrDefault(chest => chest.IsUnlocking(now));

    /// <summary>The chest that begins to unlock after the present chest; null if none is queued.</summary>
    public static MetagameChest? FindQueued(PlayerAccount account, long now) =>
        IsQueueEnabled(account, now) ? GetMatchChests(account).FirstOrDefault(chest => chest.IsOnQueue(now)) : null;

    public static bool IsQueueEnabled(PlayerAccount account, long now) => account.Config.MissionConfig.ActivationDate < now;

    public static bool HasEmptySlot(PlayerAccount account) => GetMatchChests(account).Any(static chest => chest.IsNull);

    public static bool CanStartUnlocking(PlayerAccount account, int slot, long now) =>
        Find(account, ChestType.MatchChest, slot) is { IsLocked: true } && FindUnlocking(account, now) == null;

    public static bool CanEnqueue(PlayerAccount account, int slot, long now) =>
        IsQueueEnabled(account, now) && Find(account, ChestType.MatchChest, slot) is { IsLocked: true } && FindUnlocking(account, now) != null && FindQueued(account, now) == null;

    /// <exception cref="RequestException">The slot has no locked chest, or another chest is unlocking.</exception>
    public static void StartUnlocking(PlayerAccount account, int slot, long now)
    {
        if (!CanStartUnlocking(account, slot, now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"Chest {slot} cannot unlock now.");

        var chest = Find(account, ChestType.MatchChest, slot)!;
        chest.Data.UnlockTimestamp = (ulong)(now + chest.TotalSecondsToOpen);
        account.Chests.Touch();
    }

    /// <summary>Queues a subscriber's chest to unlock after the present one.</summary>
    /// <exception cref="RequestException">The slot has no locked chest, no chest is
    /// unlocking, another one is queued, or the player is no subscriber.</exception>
    public static void Enqueue(PlayerAccount account, int slot, long now)
    {
        if (!CanEnqueue(account, slot, now) || !SubscriptionRules.IsSubscriber(account, now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"Chest {slot} cannot wait now.");

        var chest = Find(account, ChestType.MatchChest, slot)!;
        chest.Data.QueueTimestamp = FindUnlocking(account, now)!.Data.UnlockTimestamp;
        chest.Data.UnlockTimestamp = chest.Data.QueueTimestamp + (ulong)chest.TotalSecondsToOpen;
        account.Chests.Touch();
    }

    /// <summary>Shortens the unlocking of the present chest. The queued chest and
    /// the request for the clan's help move forward by the same time.</summary>
    public static void SpeedUp(PlayerAccount account, long seconds, long now)
    {
        foreach (var chest in new[] { FindUnlocking(account, now), FindQueued(account, now) }.OfType<MetagameChest>())
        {
            chest.Data.UnlockTimestamp = (ulong)Math.Max(now, chest.UnlockTimestamp - seconds);
            if (chest.QueueTimestamp > 0)
                chest.Data.QueueTimestamp = (ulong)Math.Max(now, chest.QueueTimestamp - seconds);

            if (account.Player.Data.ActiveChestHelpRequest is { } wish && wish.Slot == chest.Slot)
            {
                wish.ExpiresAt = chest.Data.UnlockTimestamp;
                account.Player.Touch();
            }
        }

        account.Chests.Touch();
    }

    /// <summary>Finishes the unlocking of a chest and its request for help. The queued chest then begins.</summary>
    public static void FinishUnlocking(MetagameChest chest, long now)
    {
        if (chest.Account.Player.Data.ActiveChestHelpRequest is { } wish && wish.Slot == chest.Slot)
        {
            chest.Account.Player.Data.ActiveChestHelpRequest = null;
            chest.Account.Player.Touch();
        }

        if (chest.IsNull || chest.IsUnlocked(now))
            return;

        var next = chest.IsUnlocking(now) ? FindQueued(chest.Account, now) : null;
        (chest.Data.UnlockTimestamp, chest.Data.QueueTimestamp) = ((ulong)now, 0);
        if (next != null)
            (next.Data.UnlockTimestamp, next.Data.QueueTimestamp) = ((ulong)(now + next.TotalSecondsToOpen), 0);

        chest.Account.Chests.Touch();
    }

    /// <summary>Adds a match's units towards the next chest. Without an empty slot, the count is reset to 0.</summary>
    public static void AddUnits(PlayerAccount account, int units)
    {
        account.Chests.Data.MatchChestUnits = HasEmptySlot(account) ? account.Chests.Data.MatchChestUnits + (uint)Math.Max(0, units) : 0;
        account.Chests.Touch();
    }

    /// <summary>Puts a chest won in a match into the first empty slot. Without one, the chest is lost.</summary>
    /// <param name="league">The player's league before the match.</param>
    /// <param name="secondsToOpen">The time to unlock; 0 or less for the default of this type.</param>
    public static void Win(PlayerAccount account, string type, int league, int secondsToOpen)
    {
        var data = account.Chests.Data;
        foreach (var chest in data.MatchChests)
            chest.IsNew = false;

        if (GetMatchChests(account).FirstOrDefault(static chest => chest.IsNull) is { } place)
        {
            data.MatchChests[place.Slot] = new DataChest
            {
                Type = type,
                League = (uint)league,
                IsNew = true,
                Metadata = secondsToOpen > 0 ? new DataChestMetadata { SecondsToOpen = (uint)secondsToOpen } : null,
                AdsLeft = (uint)CrateAdRules.GetMaxAds(account, type),
            };
        }

        data.MatchChestUnits = HasEmptySlot(account) ? (uint)Math.Max(0, data.MatchChestUnits - account.Config.ChestConfig.UnitsToGainMatchChest) : 0;
        account.Chests.Touch();
    }

    /// <summary>Gives the player the contents of a chest and removes it. A free chest becomes available again later.</summary>
    /// <param name="rewards">The contents, with all random choices already made.</param>
    public static RewardsDelta Empty(MetagameChest chest, IEnumerable<Reward> rewards, long now)
    {
        var account = chest.Account;
        using var _ = account.Hold();
        var type = chest.Type;
        switch (chest.Origin)
        {
            case ChestType.MatchChest:
                FinishUnlocking(chest, now);
                account.Chests.Data.MatchChests[chest.Slot] = new DataChest();
                break;
            case ChestType.ShopChest:
                account.Chests.Data.ShopChests.RemoveAt(chest.Slot);
                break;
            case ChestType.FreeChest:
                Rearm(chest, now);
                break;
        }

        account.Chests.Touch();
        PiggyBankRules.AddPoints(account, type, now);
        MissionRules.OpenChest(account, chest.Origin, rewards, now);
        EventRules.OpenChest(account, type, now);
        return RewardRules.Earn(account, rewards, now);
    }

    /// <summary>Corrects unlock times that were computed while the clock was ahead. Afterwards no chest takes longer than its normal time.</summary>
    public static void SetBack(PlayerAccount account, long now)
    {
        foreach (var origin in (ReadOnlySpan<ChestType>)[ChestType.MatchChest, ChestType.FreeChest])
        {
            MetagameChest[] waiting = [.. GetAll(account, origin).Where(chest => chest.UnlockTimestamp > now)];
            if (waiting.MinBy(static chest => chest.UnlockTimestamp) is not { } next || next.UnlockTimestamp - now - next.TotalSecondsToOpen is not (> 0 and var ahead))
                continue;

            foreach (var chest in waiting)
                (chest.Data.UnlockTimestamp, chest.Data.QueueTimestamp) = ((ulong)(chest.UnlockTimestamp - ahead), (ulong)Math.Max(0, chest.QueueTimestamp - ahead));

            account.Chests.Touch();
        }
    }

    /// <summary>Schedules an opened free chest to be available again after all other free chests.</summary>
    private static void Rearm(MetagameChest chest, long now)
    {
        var (account, chests) = (chest.Account, chest.Account.Chests.Data.FreeChests);
        var start = Math.Max(now, (long)chests.Max(static other => other.UnlockTimestamp));
        chests[chest.Slot] = new DataChest { Type = chest.Type, League = account.Player.Data.League, UnlockTimestamp = (ulong)(start + chest.TotalSecondsToOpen) };
        DataChest[] sorted = [.. chests.OrderBy(static other => other.UnlockTimestamp)];
        chests.Clear();
        chests.Add(sorted);
    }

    private static IEnumerable<MetagameChest> GetAll(PlayerAccount account, ChestType origin)
    {
        IEnumerable<DataChest> chests = origin switch
        {
            ChestType.MatchChest => account.Chests.Data.MatchChests,
            ChestType.ShopChest => account.Chests.Data.ShopChests,
            ChestType.FreeChest => account.Chests.Data.FreeChests,
            _ => [],
        };
        return chests.Select((chest, slot) => new MetagameChest(account, origin, slot, chest));
    }
}
