using Game.Account.AbTests;
using Game.Account.Routes;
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

    /// <summary>A chest that was opened while there were free draws keeps them.</summary>
    public static bool HasFree(PlayerAccount account, DataChest chest, long now) =>
        chest.FreeReRollData is { IsEnabled: true } free && free.UsedCount < free.Limit && (chest.ReRollId.Length > 0 || IsFreeAvailable(account, now));

    public static bool HasPaid(PlayerAccount account, string chestType) => IsPaidAvailable(account) && FindPrices(account, chestType) != null;

    /// <summary>The player has had as many free ones as the promotion gives.</summary>
    public static bool IsFinishing(PlayerAccount account, DataChest chest, long now) =>
        chest.FreeReRollData is { } free && IsFreeAvailable(account, now) && free.UsedCount <= Find(account)!.FreeData.Limit;

    /// <summary>The price in gems of the next time, which rises from time to time; none for a free one.</summary>
    public static int GetPrice(PlayerAccount account, DataChest chest, long now)
    {
        if (HasFree(account, chest, now) || FindPrices(account, chest.Type) is not { } prices)
            return 0;

        return (int)(GetMultiplier(account, chest) * (GetLeagueMultiplier(account, chest.Type) * prices.BaseValue));
    }

    /// <summary>Gives a chest that is being opened the second draws that are to be had now.</summary>
    /// <returns>False when there are none.</returns>
    public static bool Offer(PlayerAccount account, DataChest chest, long now)
    {
        chest.FreeReRollData = IsFreeAvailable(account, now) && Find(account)!.FreeData.Limit is > 0 and var limit ? new ReRollData { IsEnabled = true, Limit = limit } : null;
        chest.PaidReRollData = HasPaid(account, chest.Type) ? new ReRollData { IsEnabled = true } : null;
        return chest.FreeReRollData != null || chest.PaidReRollData != null;
    }

    /// <summary>Takes one second draw of an opened chest, and its price.</summary>
    /// <exception cref="RequestException">There is none left, or the player cannot pay.</exception>
    public static void Use(PlayerAccount account, DataChest chest, long now)
    {
        if (HasFree(account, chest, now))
        {
            chest.FreeReRollData.UsedCount++;
        }
        else if (chest is { ReRollId.Length: > 0, PaidReRollData: { IsEnabled: true } paid } && HasPaid(account, chest.Type) && GetPrice(account, chest, now) is var price && price <= account.Wallet.Gems)
        {
            account.Wallet.SpendGems(price);
            paid.UsedCount++;
        }
        else
        {
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The contents cannot be drawn again.");
        }

        account.Chests.Touch();
    }

    internal static float GetLeagueMultiplier(PlayerAccount account, string chestType) =>
        FindPrices(account, chestType)?.LeagueMultiplier.ElementAtOrDefault(Math.Max((int)account.Player.Data.League - 1, 0)) ?? 0;

    internal static float GetMultiplier(PlayerAccount account, DataChest chest) =>
        Find(account)?.ReRollMultipliers is { Count: > 0 } multipliers ? multipliers[Math.Clamp(chest.PaidReRollData?.UsedCount ?? 0, 0, multipliers.Count - 1)] : 1;

    private static ChestData? FindPrices(PlayerAccount account, string chestType)
    {
        if (Find(account)?.ChestData is not { } groups)
            return null;

        var isKnown = groups.TryGetValue(account.GetPaidReRollChestGroup(), out var group) || groups.TryGetValue(Default, out group);
        return isKnown && group!.Data.TryGetValue(chestType, out var prices) ? prices : null;
    }

    private static ReRollSpec? Find(PlayerAccount account) => account.Get<LiveopsPromos>().Data.RerollInstance;
}
