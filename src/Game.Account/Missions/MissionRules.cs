using Game.Account.Chests;
using Game.Account.Events;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Protos;

namespace Game.Account.Missions;

/// <summary>Counts players' progress in their missions, and claims and replaces missions.</summary>
public static class MissionRules
{
    public static IEnumerable<MetagameMission> GetAll(PlayerAccount account) => account.Missions.Data.Missions.Select(mission => new MetagameMission(account, mission));

    public static MetagameMission? Find(PlayerAccount account, string missionId) => GetAll(account).FirstOrDefault(mission => mission.Id == missionId);

    /// <summary>The latest day for which the player has missions, counted from 1 January 1970; 0 without any.</summary>
    public static int GetToday(PlayerAccount account) => account.Missions.Data.Missions.Select(static mission => mission.Day).DefaultIfEmpty().Max();

    /// <summary>The visible missions of a day: the subscribers' one first, then from easy to hard. The hardest is never shown.</summary>
    public static IReadOnlyList<MetagameMission> GetMissionsForDay(PlayerAccount account, int day) =>
    [
        .. GetAll(account).Where(mission => mission.Day == day).OrderByDescending(static mission => mission.IsSubscriberOnly).ThenBy(static mission => mission.Difficulty).SkipLast(1),
    ];

    /// <summary>Counts a match for all open missions.</summary>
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

    /// <summary>Counts an action outside of matches.</summary>
    /// <param name="type">The type of missions that it counts for, from <see cref="MetagameMissionsType"/>.</param>
    public static void Count(PlayerAccount account, string type, int amount, long now)
    {
        if (amount <= 0)
            return;

        using var _ = account.Hold();
        foreach (var mission in GetOpen(account).Where(mission => mission.Type == type))
            AddScore(mission, amount, now);
    }

    /// <param name="rewards">The contents of the chest.</param>
    public static void OpenChest(PlayerAccount account, ChestType origin, IEnumerable<Reward> rewards, long now)
    {
        Count(account, MetagameMissionsType.OpenMultipleChests, 1, now);
        Count(account, MetagameMissionsType.DrawItems, rewards.Count(static reward => reward.IsItem), now);
        if (origin is ChestType.MatchChest or ChestType.FreeChest)
            Count(account, origin == ChestType.FreeChest ? MetagameMissionsType.OpenFreeChest : MetagameMissionsType.OpenMatchChest, 1, now);
    }

    /// <summary>True if the mission is done and the player may claim its reward.</summary>
    public static bool CanClaim(MetagameMission mission, long now) =>
        mission is { Completed: true, IsSpare: false } && (!mission.IsSubscriberOnly || SubscriptionRules.IsSubscriber(mission.Account, now));

    /// <summary>Marks a mission as claimed. The caller gives the reward.</summary>
    public static void Claim(MetagameMission mission)
    {
        mission.Data.Claimed = true;
        mission.Account.Missions.Touch();
    }

    /// <summary>True if the player may replace the mission: only subscribers can, before it is done, and if they can pay.</summary>
    public static bool CanReplace(MetagameMission mission, long now) =>
        mission is { IsDone: false, Claimed: false, IsSpare: false } && SubscriptionRules.IsSubscriber(mission.Account, now) && GetPriceOfReplacement(mission.Account) <= Math.Max(0, mission.Account.Wallet.Gems);

    /// <summary>The price of the next replacement, in gems.</summary>
    public static int GetPriceOfReplacement(PlayerAccount account) => account.Config.MissionConfig.GetGemsCostToReplace((int)account.Missions.Data.MissionReplacesCount);

    /// <summary>Takes the price of a replacement.</summary>
    public static void PayReplacement(PlayerAccount account)
    {
        using var _ = account.Hold();
        account.Wallet.SpendGems(GetPriceOfReplacement(account));
        account.Missions.Data.MissionReplacesCount++;
        account.Missions.Touch();
    }

    /// <exception cref="RequestException">The mission does not exist.</exception>
    public static MetagameMission Get(PlayerAccount account, string missionId) => Find(account, missionId) ?? throw new RequestException(QuenzaCodes.NotFound, "no such mission");

    /// <summary>Missions that can still make progress. Finished ones are left out, even if
    /// a row of wins ends later, since live events have already counted them.</summary>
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

/// <summary>Raised when something was counted for a mission, even without progress.</summary>
/// <param name="Amount">The counted amount.</param>
/// <param name="Delta">The progress that the mission made by it.</param>
public sealed record MissionProgressed(MetagameMission Mission, int Amount, int Delta);
