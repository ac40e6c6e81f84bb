using Game.Account.Chests;
using Game.Account.Events;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Protos;

namespace Game.Account.Missions;

/// <summary>Counts what players do for their missions.</summary>
public static class MissionRules
{
    public static IEnumerable<MetagameMission> GetAll(PlayerAccount account) => account.Missions.Data.Missions.Select(mission => new MetagameMission(account, mission));

    public static MetagameMission? Find(PlayerAccount account, string missionId) => GetAll(account).FirstOrDefault(mission => mission.Id == missionId);

    /// <summary>The number of the last day for which the player has missions; 0 without any.</summary>
    public static int GetToday(PlayerAccount account) => account.Missions.Data.Missions.Select(static mission => mission.Day).DefaultIfEmpty().Max();

    /// <summary>The missions that players see of a day: those for subscribers first, then from easy to hard, without the hardest.</summary>
    public static IReadOnlyList<MetagameMission> GetMissionsForDay(PlayerAccount account, int day) =>
    [
        .. GetAll(account).Where(mission => mission.Day == day).OrderByDescending(static mission => mission.IsSubscriberOnly).ThenBy(static mission => mission.Difficulty).SkipLast(1),
    ];

    /// <summary>Counts what a match has brought to each mission.</summary>
    public static void FinishMatch(PlayerAccount account, PlayerExitArgs match, long now)
    {
        using var _ = account.Hold();
        foreach (var mission in GetOpen(account))
        {
            if (MissionScoring.IsRowOver(mission.Type, match))
                Reset(mission);
            else if (MissionScoring.GetScore(mission.Type, mission.Data.Arguments, match) is { } score)
                AddScore(mission, score, now);
        }
    }

    /// <summary>Counts something that players do outside of matches.</summary>
    /// <param name="type">The missions that ask for it, as <see cref="MetagameMissionsType"/> names them.</param>
    public static void Count(PlayerAccount account, string type, int amount, long now)
    {
        if (amount <= 0)
            return;

        using var _ = account.Hold();
        foreach (var mission in GetOpen(account).Where(mission => mission.Type == type))
            AddScore(mission, amount, now);
    }

    /// <param name="rewards">What was in the chest.</param>
    public static void OpenChest(PlayerAccount account, ChestType origin, IEnumerable<Reward> rewards, long now)
    {
        Count(account, MetagameMissionsType.OpenMultipleChests, 1, now);
        Count(account, MetagameMissionsType.DrawItems, rewards.Count(static reward => reward.IsItem), now);
        if (origin is ChestType.MatchChest or ChestType.FreeChest)
            Count(account, origin == ChestType.FreeChest ? MetagameMissionsType.OpenFreeChest : MetagameMissionsType.OpenMatchChest, 1, now);
    }

    /// <summary>The player has done the mission, and may have what it brings.</summary>
    public static bool CanClaim(MetagameMission mission, long now) =>
        mission is { Completed: true, IsSpare: false } && (!mission.IsSubscriberOnly || SubscriptionRules.IsSubscriber(mission.Account, now));

    /// <summary>Marks a mission as paid. The reward is still to be given.</summary>
    public static void Claim(MetagameMission mission)
    {
        mission.Data.Claimed = true;
        mission.Account.Missions.Touch();
    }

    /// <summary>Subscribers may have another mission in the place of one that they have not done.</summary>
    public static bool CanReplace(MetagameMission mission, long now) =>
        mission is { IsDone: false, Claimed: false, IsSpare: false } && SubscriptionRules.IsSubscriber(mission.Account, now) && GetPriceOfReplacement(mission.Account) <= Math.Max(0, mission.Account.Wallet.Gems);

    /// <summary>What the next other mission costs, in gems.</summary>
    public static int GetPriceOfReplacement(PlayerAccount account) => account.Config.MissionConfig.GetGemsCostToReplace((int)account.Missions.Data.MissionReplacesCount);

    /// <summary>Takes the price of another mission.</summary>
    public static void PayReplacement(PlayerAccount account)
    {
        using var _ = account.Hold();
        account.Wallet.SpendGems(GetPriceOfReplacement(account));
        account.Missions.Data.MissionReplacesCount++;
        account.Missions.Touch();
    }

    /// <exception cref="RequestException">There is no such mission.</exception>
    public static MetagameMission Get(PlayerAccount account, string missionId) => Find(account, missionId) ?? throw new RequestException(QuenzaCodes.NotFound, "no such mission");

    /// <summary>Those that can still get on. What is done stays done, since live events have counted it.</summary>
    private static MetagameMission[] GetOpen(PlayerAccount account) => [.. GetAll(account).Where(static mission => mission is { IsSpare: false, Claimed: false, IsDone: false })];

    private static void AddScore(MetagameMission mission, int amount, long now)
    {
        var (account, before) = (mission.Account, MissionScoring.IsOfOneMatch(mission.Type) ? 0 : mission.Score);
        var score = (int)Math.Clamp((long)before + amount, mission.Score, mission.ScoreToComplete);
        var isBetter = score > mission.Score;
        account.Tell(new MissionProgressed(mission, amount, isBetter ? score - before : 0));
        if (!isBetter)
            return;

        mission.Data.Score = score;
        account.Missions.Touch();
        if (mission.IsDone && (!mission.IsOlderMission || SubscriptionRules.IsSubscriber(account, now)))
            EventRules.FinishMission(account, mission, now);
    }

    private static void Reset(MetagameMission mission)
    {
        if (mission.Score == 0)
            return;

        mission.Data.Score = 0;
        mission.Account.Missions.Touch();
    }
}

/// <summary>Something was counted for a mission, be it nothing.</summary>
/// <param name="Amount">What the player has done.</param>
/// <param name="Delta">What the mission took of it.</param>
public sealed record MissionProgressed(MetagameMission Mission, int Amount, int Delta);
