using Protos;

namespace Game.Account.Events;

/// <summary>Counts the energy that matches of the special event cost, and refills it over time.</summary>
public static class EventEnergyRules
{
    private const long Hour = 3600;

    public static bool HasEnough(PlayerAccount account, long now) => FindSpecialEvent(account, now) is { } special && CanPay(account, special);

    /// <summary>True if the player has the energy for a match of the event.</summary>
    public static bool CanPay(PlayerAccount account, Event special) => special.EventEnergy != null && account.Player.Data.EventEnergy is { } energy && energy.Amount >= CostOf(special);

    /// <summary>False if the running event has no prizes left for the player. Its energy is lost when it ends.</summary>
    public static bool IsOfUse(PlayerAccount account, long now) => FindSpecialEvent(account, now)?.HasReachedAllMilestones() != true;

    /// <summary>Adds energy that was won or bought. Without a running event, it is kept for the next one.</summary>
    public static void Earn(PlayerAccount account, uint amount, long now)
    {
        if (FindSpecialEvent(account, now) is not { } special || account.Player.Data.EventEnergy is not { } energy || energy.CurrentEvent != special.Id)
        {
            account.Player.Data.EventEnergy = new EventEnergy { Amount = GetKept(account) + amount };
            account.Player.Touch();
            return;
        }

        energy.Amount += amount;
        if (energy.Amount >= special.EventEnergy.AutoRefillLimit)
            StopRefill(energy);

        account.Player.Touch();
    }

    /// <summary>Takes the energy for a match of the special event that has just ended.</summary>
    public static void Spend(PlayerAccount account, long now)
    {
        if (EventRules.FindSpecialOfMatch(account, now) is not { } special || !CanPay(account, special))
            return;

        var energy = account.Player.Data.EventEnergy;
        var wasFull = energy.Amount >= special.EventEnergy.AutoRefillLimit;
        energy.Amount -= CostOf(special);
        if (wasFull && energy.Amount < special.EventEnergy.AutoRefillLimit)
            StartRefill(energy, special, now);

        account.Player.Touch();
    }

    /// <summary>True if <see cref="Refill"/> would change anything.</summary>
    public static bool IsRefillDue(PlayerAccount account, long now) =>
        FindSpecialEvent(account, now) is { } special
        && (account.Player.Data.EventEnergy is not { } energy || energy.CurrentEvent != special.Id || HasNextRefillPassed(energy, now));

    /// <summary>Adds the energy that has become due. For a new special event, it sets the initial energy.</summary>
    public static void Refill(PlayerAccount account, long now)
    {
        if (!IsRefillDue(account, now))
            return;

        var special = FindSpecialEvent(account, now)!;
        var (limit, portion) = (special.EventEnergy.AutoRefillLimit, special.EventEnergy.AmountToRefill);
        var energy = account.Player.Data.EventEnergy;
        if (energy?.CurrentEvent != special.Id)
        {
            account.Player.Data.EventEnergy = energy = new EventEnergy { CurrentEvent = special.Id, Amount = special.EventEnergy.EventStartRefillAmount + GetKept(account) };
            StartRefill(energy, special, now);
        }

        while (energy.Amount < limit && portion > 0 && HasNextRefillPassed(energy, now))
        {
            energy.Amount = Math.Min(limit, energy.Amount + portion);
            StartRefill(energy, special, (long)energy.NextEnergyRefillTimestamp);
        }

        if (energy.Amount >= limit)
            StopRefill(energy);

        account.Player.Touch();
    }

    /// <summary>Unix time of the next refill; null if the energy is full.</summary>
    public static long? GetNextRefill(PlayerAccount account) =>
        account.Player.Data.EventEnergy is { } energy && energy.LastAutoRefillTimestamp != energy.NextEnergyRefillTimestamp ? (long)energy.NextEnergyRefillTimestamp : null;

    private static Event? FindSpecialEvent(PlayerAccount account, long now) => EventRules.FindSpecial(account, now) is { EventEnergy: not null } special ? special : null;

    /// <summary>The energy that is kept for the next event.</summary>
    private static uint GetKept(PlayerAccount account) => account.Player.Data.EventEnergy is { CurrentEvent: "" } kept ? kept.Amount : 0;

    private static bool HasNextRefillPassed(EventEnergy energy, long now) =>
        energy.LastAutoRefillTimestamp != energy.NextEnergyRefillTimestamp && (long)energy.NextEnergyRefillTimestamp <= now;

    private static uint CostOf(Event special) => special.EventEnergy.EnergyCost;

    private static void StartRefill(EventEnergy energy, Event special, long from) =>
        (energy.LastAutoRefillTimestamp, energy.NextEnergyRefillTimestamp) = ((ulong)from, (ulong)(from + Math.Max(1, special.EventEnergy.HoursToRefill) * Hour));

    /// <remarks>Equal timestamps mean no refill. They must not hold the present
    /// time, because client and server call this at different moments.</remarks>
    private static void StopRefill(EventEnergy energy) => energy.LastAutoRefillTimestamp = energy.NextEnergyRefillTimestamp;
}
