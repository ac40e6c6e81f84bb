using Game.Account.Chests;
using Game.Account.Leagues;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Tutorials;
using Protos;

namespace Game.Account.PiggyBank;

/// <summary>Saves something for players with each chest that they open, until they pay to get it out.</summary>
public static class PiggyBankRules
{
    private const string Group = "eu21_piggy_bank";

    /// <summary>None while there is no bank for the player.</summary>
    public static PiggyBankContents? GetContents(PlayerAccount account) => account.Config.PiggyBankConfig.GetContents(account.GetAbTestGroupByKey(Group), account.PiggyBank.Data.Level);

    /// <summary>The player has a bank, and has finished the tutorial.</summary>
    public static bool IsActive(PlayerAccount account) => GetContents(account) != null && TutorialRules.GetStep(account) == MetagameTutorialStepType.Complete;

    public static int GetMaxPoints(PlayerAccount account) => GetContents(account)?.MaxPoints ?? int.MaxValue;

    /// <summary>What the player has saved. A full bank that he does not open in time is empty again.</summary>
    public static int GetPoints(PlayerAccount account, long now) => IsOver(account, now) ? 0 : account.PiggyBank.Data.Points;

    /// <summary>From 0 to 1.</summary>
    public static double GetFillPercentage(PlayerAccount account, long now) => (double)GetPoints(account, now) / GetMaxPoints(account);

    public static bool IsFull(PlayerAccount account, long now) => GetPoints(account, now) >= GetMaxPoints(account);

    /// <summary>There is enough in the bank. The player may still have too little to pay.</summary>
    public static bool CanBeOpened(PlayerAccount account, long now) => IsActive(account) && GetFillPercentage(account, now) >= account.Config.PiggyBankConfig.MinFillPercentageToOpen;

    /// <summary>The bank is opened for real money.</summary>
    public static bool IsIap(PlayerAccount account) => string.Equals(GetContents(account)?.BuyInfo?.Type, "sku", StringComparison.OrdinalIgnoreCase);

    /// <summary>Gives the player his first bank, as soon as there are any.</summary>
    public static void Begin(PlayerAccount account, long now)
    {
        if (account.PiggyBank.Data.Level == 0 && account.Config.PiggyBankConfig.GetContents(account.GetAbTestGroupByKey(Group), 1) != null)
            account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = (int)account.Player.Data.League, StartedAt = now });
    }

    /// <summary>Counts a chest that the player has opened.</summary>
    public static void AddPoints(PlayerAccount account, string chestType, long now)
    {
        if (!IsActive(account))
            return;

        var bank = account.PiggyBank.Data;
        if (IsOver(account, now))
            (bank.Points, bank.ExpiresAt, bank.League) = (0, 0, (int)account.Player.Data.League);

        var (before, points, max) = (bank.Points, account.Config.PiggyBankConfig.GetChestPoints(chestType), GetMaxPoints(account));
        bank.Points = Math.Min(max, before + points);
        if (bank.Points == max && bank.ExpiresAt <= now)
            bank.ExpiresAt = now + GetContents(account)!.ExpirationTime;

        account.Tell(new PiggyBankGrown(before, points));
        account.PiggyBank.Touch();
    }

    /// <summary>What the bank holds when it is full.</summary>
    public static PiggyBankPrizes GetFullPrizes(PlayerAccount account, long now)
    {
        var (rewards, league) = (GetContents(account)?.Rewards ?? new PiggyBankRewards(), account.PiggyBank.Data.League);
        if (rewards.UseOddsFromChestType.Length == 0)
            return new PiggyBankPrizes(rewards.SoftCurrency, rewards.HardCurrency);

        var info = account.Config.ChestConfig.GetChestPopupInfo(account, rewards.UseOddsFromChestType, league, now);
        return new PiggyBankPrizes(rewards.SoftCurrency + (info.Coins.Max + info.Coins.Min) / 2, rewards.HardCurrency, info.CharAmount, info.NewCharChance, info, rewards.UseOddsFromChestType);
    }

    /// <summary>What the player would get now.</summary>
    public static PiggyBankPrizes GetPrizes(PlayerAccount account, long now)
    {
        var (full, fill, league) = (GetFullPrizes(account, now), GetFillPercentage(account, now), account.PiggyBank.Data.League);
        return full with
        {
            Gold = (int)(EconomyEarthquake.CalculateEQAdjustedSoftCurrency(full.Gold, league, 1) * fill),
            Gems = (int)(EconomyEarthquake.CalculateEQAdjustedHardCurrency(full.Gems, league, useRounding: true) * fill),
            CharAmount = (int)(full.CharAmount * fill),
        };
    }

    /// <summary>Decides what comes out of the bank, of the very prizes that the player is shown. Which characters these are stays open.</summary>
    public static List<Reward> Draw(PlayerAccount account, long now, Random random)
    {
        var prizes = GetPrizes(account, now);
        Reward[] rewards =
        [
            new() { Category = RewardCategory.Currency, Type = "soft", Amount = (uint)prizes.Gold },
            new() { Category = RewardCategory.Currency, Type = "hard", Amount = (uint)prizes.Gems },
            new() { Category = RewardCategory.Character, Type = ProtoRewardExtension.Unlocked, Amount = (uint)prizes.CharAmount },
            new() { Category = RewardCategory.Character, Type = ProtoRewardExtension.Locked, Amount = random.NextSingle() < prizes.NewCharChance ? 1u : 0 },
        ];
        return [.. rewards.Where(static reward => reward.Amount > 0)];
    }

    /// <summary>The bank that comes after the present one; the last comes again.</summary>
    public static DataPiggyBank GetNext(PlayerAccount account, long now)
    {
        var level = account.PiggyBank.Data.Level;
        var hasNext = account.Config.PiggyBankConfig.GetContents(account.GetAbTestGroupByKey(Group), level + 1) != null;
        return new DataPiggyBank { Level = hasNext ? level + 1 : level, League = (int)account.Player.Data.League, StartedAt = now };
    }

    /// <summary>Takes the price in gems.</summary>
    /// <exception cref="RequestException">There is too little in the bank, or the player cannot pay, or real money is asked.</exception>
    public static void Pay(PlayerAccount account, long now)
    {
        var price = ShopCurrency.Of(GetContents(account)?.BuyInfo);
        if (!CanBeOpened(account, now) || IsIap(account) || !price.CanPay(account, now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The piggy bank cannot be opened now.");

        price.Pay(account, now);
    }

    /// <summary>The player has let the time pass in which he could have opened a full bank.</summary>
    public static bool IsOver(PlayerAccount account, long now) => account.PiggyBank.Data is { ExpiresAt: > 0 } bank && bank.ExpiresAt <= now && bank.Points >= GetMaxPoints(account);
}

/// <summary>A chest has brought something into the piggy bank, or would have if that was not full.</summary>
/// <param name="Before">What was in it.</param>
public sealed record PiggyBankGrown(int Before, int Added);
