using Game.Account.AbTests;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Account.TowerOfFortune;

/// <summary>The rules of the tower of fortune: on each floor the player opens
/// a door and finds a reward or the guard, who takes all rewards.</summary>
public static class TowerRules
{
    /// <summary>A type of cost, like the next two constants.</summary>
    public const string Free = "free";

    public const string Gold = "softcurrency";
    public const string Gems = "hardcurrency";

    /// <summary>The tower while players can enter it; null otherwise.</summary>
    public static TofInstance? FindRunning(PlayerAccount account, long now) =>
        Section(account).Data.Instance is { } tower && tower.StartDate.Seconds <= now && now <= tower.EndDate.Seconds ? tower : null;

    /// <summary>The player's progress. Before the first climb, its state is "finished".</summary>
    public static TofPlayerStatus GetStatus(PlayerAccount account) => Section(account).Data.PlayerStatus ?? new TofPlayerStatus { GameState = TofState.Finished };

    /// <summary>The number of the player's climbs in the present interval.</summary>
    public static int GetEntries(PlayerAccount account, long now) =>
        GetStatus(account) is { GameState: TofState.Finished } status && status.NextEntryIntervalResetTime?.Seconds <= now ? 0 : GetStatus(account).EntriesCount;

    /// <summary>The price of the next climb, by the player's league and previous climbs.</summary>
    public static TofCurrencySpec GetEntryCost(PlayerAccount account, TofInstance tower, long now)
    {
        var costs = GetEntryCosts(account, tower);
        return costs[Math.Min(GetEntries(account, now), costs.Count - 1)];
    }

    /// <summary>The number of further climbs that are free.</summary>
    public static int GetRemainingFreeEntries(PlayerAccount account, TofInstance tower, long now)
    {
        var costs = GetEntryCosts(account, tower);
        return costs.Skip(Math.Min(GetEntries(account, now), costs.Count - 1)).TakeWhile(static cost => cost.Amount < 1 && string.IsNullOrWhiteSpace(cost.Value)).Count();
    }

    /// <summary>The price to go on after meeting the guard.</summary>
    public static TofCurrencySpec GetContinueCost(PlayerAccount account, TofInstance tower) => tower.ContinueCosts[Math.Min(GetStatus(account).ContinuesUsed, tower.ContinueCosts.Count - 1)];

    /// <summary>The amount that the player lacks for a price; 0 if the player can pay.</summary>
    /// <exception cref="ArgumentException">The type of the cost is unknown.</exception>
    public static long GetMissing(PlayerAccount account, TofCurrencySpec cost) => cost.Type switch
    {
        Free => 0,
        Gold => Math.Max(0, cost.Amount - account.Wallet.Gold),
        Gems => Math.Max(0, cost.Amount - account.Wallet.Gems),
        _ => throw new ArgumentException($"Invalid currency type: {cost.Type} amount: {cost.Amount} value: {cost.Value}"),
    };

    /// <summary>Takes a price from the player.</summary>
    /// <exception cref="RequestException">The player cannot pay.</exception>
    public static void Pay(PlayerAccount account, TofCurrencySpec cost)
    {
        if (GetMissing(account, cost) > 0)
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"The player lacks {cost.Type}.");

        if (cost.Type == Gold)
            account.Wallet.SpendGold((int)cost.Amount);
        else if (cost.Type == Gems)
            account.Wallet.SpendGems((int)cost.Amount);
    }

    /// <summary>True if the tower can be entered now and is open to this player, by tutorial and league.</summary>
    public static bool IsOpen(PlayerAccount account, long now) =>
        account.IsTowerOfFortuneEnabled && TutorialRules.GetStep(account).IsComplete && FindRunning(account, now) is { } tower && account.Player.Data.League >= tower.MinLeague;

    /// <summary>True during a climb, also while the player faces the guard.</summary>
    public static bool IsClimbing(PlayerAccount account) => GetStatus(account).GameState != TofState.Finished;

    /// <summary>True if the player has passed the last floor.</summary>
    public static bool HasReachedTop(PlayerAccount account) => Section(account).Data.Instance is { } tower && GetStatus(account) is { GameState: TofState.Playing } status && status.TowerLevel >= tower.NumberOfFloors;

    /// <summary>Starts a new interval for counting climbs, and resets the count. A climb counts for the interval in which it began.</summary>
    public static void BeginInterval(PlayerAccount account, long start, long end)
    {
        if (GetStatus(account) is not { GameState: TofState.Finished } status || status.NextEntryIntervalResetTime?.Seconds == end)
            return;

        status.EntriesCount = GetEntries(account, start);
        (status.EntryIntervalStartTime, status.NextEntryIntervalResetTime) = (new Timestamp { Seconds = start }, new Timestamp { Seconds = end });
        Section(account).Data.PlayerStatus = status;
        Section(account).Touch();
    }

    /// <summary>Starts a climb that has been paid.</summary>
    public static void Start(PlayerAccount account, TofInstance tower, long now)
    {
        var (status, entries) = (GetStatus(account), GetEntries(account, now));
        Section(account).Data.PlayerStatus = status;
        status.EntriesCount = entries;
        (status.InstanceID, status.GameState, status.TowerLevel, status.ContinuesUsed, status.FloorFirstTryUsed, status.PlayerRewards) = (tower.Id, TofState.Playing, 0, 0, false, new RewardList());
        Section(account).Touch();
    }

    /// <summary>Applies what was behind a door.</summary>
    public static void Take(PlayerAccount account, Reward reward)
    {
        var status = GetStatus(account);
        (status.GameState, status.FloorFirstTryUsed) = reward.IsBomb ? (TofState.Continue, true) : (TofState.Playing, false);
        if (!reward.IsBomb)
        {
            status.TowerLevel++;
            RewardUtils.Add(status.PlayerRewards.Rewards, reward);
        }

        Section(account).Touch();
    }

    /// <summary>Lets the player repeat the floor after paying the guard.</summary>
    public static void Continue(PlayerAccount account)
    {
        var status = GetStatus(account);
        (status.GameState, status.ContinuesUsed) = (TofState.Playing, status.ContinuesUsed + 1);
        Section(account).Touch();
    }

    /// <summary>Ends a climb. A player who gives up in front of the guard gets nothing.</summary>
    /// <returns>The rewards. The caller gives them.</returns>
    public static IReadOnlyList<Reward> Finish(PlayerAccount account, bool losesRewards)
    {
        var status = GetStatus(account);
        IReadOnlyList<Reward> rewards = losesRewards || status.GameState != TofState.Playing ? [] : [.. status.PlayerRewards.Rewards];
        (status.GameState, status.PlayerRewards, status.EntriesCount) = (TofState.Finished, new RewardList(), status.EntriesCount + 1);
        Section(account).Touch();
        return rewards;
    }

    private static Section<TofInstanceAnswer> Section(PlayerAccount account) => account.Get<TofInstanceAnswer>();

    private static IReadOnlyList<TofCurrencySpec> GetEntryCosts(PlayerAccount account, TofInstance tower) =>
        tower.EntryCosts[Math.Clamp((int)account.Player.Data.League, 1, tower.EntryCosts.Count) - 1].List;
}
