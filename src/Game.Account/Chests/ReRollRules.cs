using Game.Account.AbTests;
using Protos;

namespace Game.Account.Chests;

/// <summary>Tells whether players may draw the contents of a chest again, and for how many gems.</summary>
public static class ReRollRules
{
    private const string Default = "default";

    /// <summary>Everybody gets some for nothing.</summary>
    public static bool IsFreeAvailable(PlayerAccount account, long now) =>
        account.HasFreeReRollChest && Find(account)?.FreeData is { } free && now > (long)free.StartDate && now < (long)free.EndDate;

    public static bool IsPaidAvailable(PlayerAccount account) => account.HasPaidReRollChest && Find(account) is { ChestData.Count: > 0 };

    /// <param name="isPromised">The chest has been opened while there were free ones.</param>
    public static bool HasFree(PlayerAccount account, DataChest chest, long now, bool isPromised = false) =>
        chest.FreeReRollData is { IsEnabled: true } free && free.UsedCount < free.Limit && (isPromised || IsFreeAvailable(account, now));

    public static bool HasPaid(PlayerAccount account, string chestType) => IsPaidAvailable(account) && FindPrices(account, chestType) != null;

    /// <summary>The player has had as many free ones as the promotion gives.</summary>
    public static bool IsFinishing(PlayerAccount account, DataChest chest, long now) =>
        chest.FreeReRollData is { } free && IsFreeAvailable(account, now) && free.UsedCount <= Find(account)!.FreeData.Limit;

    /// <summary>The price in gems of the next time, which rises from time to time; none for a free one.</summary>
    public static int GetPrice(PlayerAccount account, DataChest chest, long now, bool isPromised = false)
    {
        if (HasFree(account, chest, now, isPromised) || FindPrices(account, chest.Type) is not { } prices)
            return 0;

        var ofLeague = prices.LeagueMultiplier.ElementAtOrDefault(Math.Max((int)account.Player.Data.League - 1, 0));
        return (int)(GetMultiplier(account, chest) * (ofLeague * prices.BaseValue));
    }

    private static float GetMultiplier(PlayerAccount account, DataChest chest)
    {
        var multipliers = Find(account)!.ReRollMultipliers;
        return multipliers.Count == 0 ? 1 : multipliers[Math.Clamp(chest.PaidReRollData?.UsedCount ?? 0, 0, multipliers.Count - 1)];
    }

    private static ChestData? FindPrices(PlayerAccount account, string chestType)
    {
        if (Find(account)?.ChestData is not { } groups)
            return null;

        var isKnown = groups.TryGetValue(account.GetPaidReRollChestGroup(), out var group) || groups.TryGetValue(Default, out group);
        return isKnown && group!.Data.TryGetValue(chestType, out var prices) ? prices : null;
    }

    private static ReRollSpec? Find(PlayerAccount account) => account.Get<LiveopsPromos>().Data.RerollInstance;
}
