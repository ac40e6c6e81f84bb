using Game.Account.AbTests;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Chests;

/// <summary>Determines whether players can re-roll the contents of a chest, and the price in gems.</summary>
public static class ReRollRules
{
    private const string Default = "default";

    /// <summary>True while the promotion with free re-rolls is running.</summary>
    public static bool IsFreeAvailable(PlayerAccount account, long now) =>
        account.HasFreeReRollChest && Find(account)?.FreeData is { } free && now > (long)free.StartDate && now < (long)free.EndDate;

    public static bool IsPaidAvailable(PlayerAccount account) => account.HasPaidReRollChest && Find(account) is { ChestData.Count: > 0 };

    /// <summary>True if a free re-roll is left. An opened chest keeps its free re-rolls after the end of the promotion.</summary>
    public static bool HasFree(PlayerAccount account, DataChest chest, long now) =>
        chest.FreeReRollData is { IsEnabled: true } free && free.UsedCount < free.Limit && (chest.ReRollId.Length > 0 || IsFreeAvailable(account, now));

    public static bool HasPaid(PlayerAccount account, string chestType) => IsPaidAvailable(account) && FindPrices(account, chestType) != null;

    /// <summary>True if the chest has free re-rolls and has not used more than the running promotion allows.</summary>
    public static bool IsFinishing(PlayerAccount account, DataChest chest, long now) =>
        chest.FreeReRollData is { } free && IsFreeAvailable(account, now) && free.UsedCount <= Find(account)!.FreeData.Limit;

    /// <summary>The price of the next re-roll in gems, which rises with each one; 0 for a free one.</summary>
    public static int GetPrice(PlayerAccount account, DataChest chest, long now)
    {
        if (HasFree(account, chest, now) || FindPrices(account, chest.Type) is not { } prices)
            return 0;

        return (int)(GetMultiplier(account, chest) * (GetLeagueMultiplier(account, chest.Type) * prices.BaseValue));
    }

    /// <summary>Gives a chest that is being opened the re-rolls that are available now.</summary>
    /// <returns>False if there are none.</returns>
    public static bool Offer(PlayerAccount account, DataChest chest, long now)
    {
        chest.FreeReRollData = IsFreeAvailable(account, now) && Find(account)!.FreeData.Limit is > 0 and var limit ? new ReRollData { IsEnabled = true, Limit = limit } : null;
        chest.PaidReRollData = HasPaid(account, chest.Type) ? new ReRollData { IsEnabled = true } : null;
        return chest.FreeReRollData != null || chest.PaidReRollData != null;
    }

    /// <summary>Uses one re-roll of an opened chest and takes its price.</summary>
    /// <exception cref="RequestException">No re-roll is left, or the player cannot pay.</exception>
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
