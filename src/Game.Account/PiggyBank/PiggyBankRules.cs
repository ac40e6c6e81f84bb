using Game.Account.Chests;
using Game.Account.Leagues;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Tutorials;
using Protos;

namespace Game.Account.PiggyBank;

/// <summary>Fills a player's piggy bank with each opened chest. Players pay to get the contents.</summary>
public static class PiggyBankRules
{
    private const string Group = "eu21_piggy_bank";

    /// <summary>The configuration of the player's bank; null without one.</summary>
    public static PiggyBankContents? GetContents(PlayerAccount account) => account.Config.PiggyBankConfig.GetContents(account.GetAbTestGroupByKey(Group), account.PiggyBank.Data.Level);

    /// <summary>True if the player has a bank and has finished the tutorial.</summary>
    public static bool IsActive(PlayerAccount account) => GetContents(account) != null && TutorialRules.GetStep(account) == MetagameTutorialStepType.Complete;

    public static int GetMaxPoints(PlayerAccount account) => GetContents(account)?.MaxPoints ?? int.MaxValue;

    /// <summary>The collected points. A full bank that is not opened in time is empty again.</summary>
    public static int GetPoints(PlayerAccount account, long now) => IsOver(account, now) ? 0 : account.PiggyBank.Data.Points;

    /// <summary>The collected share of the maximum, from 0 to 1.</summary>
    public static double GetFillPercentage(PlayerAccount account, long now) => (double)GetPoints(account, now) / GetMaxPoints(account);

    public static bool IsFull(PlayerAccount account, long now) => GetPoints(account, now) >= GetMaxPoints(account);

    /// <summary>True if the bank is full enough to be opened, whether or not the player can pay.</summary>
    public static bool CanBeOpened(PlayerAccount account, long now) => IsActive(account) && GetFillPercentage(account, now) >= account.Config.PiggyBankConfig.MinFillPercentageToOpen;

    /// <summary>True if the bank costs real money.</summary>
    public static bool IsIap(PlayerAccount account) => string.Equals(GetContents(account)?.BuyInfo?.Type, "sku", StringComparison.OrdinalIgnoreCase);

    /// <summary>Gives the player the first bank if the configuration has any.</summary>
    public static void Begin(PlayerAccount account, long now)
    {
        if (account.PiggyBank.Data.Level == 0 && account.Config.PiggyBankConfig.GetContents(account.GetAbTestGroupByKey(Group), 1) != null)
            account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = (int)account.Player.Data.League, StartedAt = now });
    }

    /// <summary>Adds the points for an opened chest.</summary>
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

    /// <summary>The contents of the bank when it is full.</summary>
    public static PiggyBankPrizes GetFullPrizes(PlayerAccount account, long now)
    {
        var (rewards, league) = (GetContents(account)?.Rewards ?? new PiggyBankRewards(), account.PiggyBank.Data.League);
        if (rewards.UseOddsFromChestType.Length == 0)
            return new PiggyBankPrizes(rewards.SoftCurrency, rewards.HardCurrency);

        var info = account.Config.ChestConfig.GetChestPopupInfo(account, rewards.UseOddsFromChestType, league, now);
        return new PiggyBankPrizes(rewards.SoftCurrency + (info.Coins.Max + info.Coins.Min) / 2, rewards.HardCurrency, info.CharAmount, info.NewCharChance, info, rewards.UseOddsFromChestType);
    }

    /// <summary>The contents that the player would get now.</summary>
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

    /// <summary>Draws the rewards from the contents that the player sees. Which characters they are for is drawn later.</summary>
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

    /// <summary>The bank after the present one. The last level repeats.</summary>
    public static DataPiggyBank GetNext(PlayerAccount account, long now)
    {
        var level = account.PiggyBank.Data.Level;
        var hasNext = account.Config.PiggyBankConfig.GetContents(account.GetAbTestGroupByKey(Group), level + 1) != null;
        return new DataPiggyBank { Level = hasNext ? level + 1 : level, League = (int)account.Player.Data.League, StartedAt = now };
    }

    /// <summary>Takes the price of the bank.</summary>
    /// <exception cref="RequestException">The bank is not full enough, the player cannot pay, or the bank costs real money.</exception>
    public static void Pay(PlayerAccount account, long now)
    {
        var price = ShopCurrency.Of(GetContents(account)?.BuyInfo);
        if (!CanBeOpened(account, now) || IsIap(account) || !price.CanPay(account, now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The piggy bank cannot be opened now.");

        price.Pay(account, now);
    }

    /// <summary>True if the time to open the full bank has expired.</summary>
    public static bool IsOver(PlayerAccount account, long now) => account.PiggyBank.Data is { ExpiresAt: > 0 } bank && bank.ExpiresAt <= now && bank.Points >= GetMaxPoints(account);
}

/// <summary>Raised when a chest has added points to the piggy bank, even if the bank was full.</summary>
/// <param name="Before">The points before.</param>
public sealed record PiggyBankGrown(int Before, int Added);
