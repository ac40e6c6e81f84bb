using Game.Account.Characters;
using Game.Account.Missions;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Subscriptions;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Events;

/// <summary>Counts the points that players earn in live events, and claims their rewards.</summary>
public static class EventRules
{
    private const int LastMissionThatIsMedium = 1;

    /// <summary>True if the player may take part in live events.</summary>
    public static bool IsOpen(PlayerAccount account)
    {
        var config = account.Config;
        var best = Math.Max((int)account.Player.Data.League, config.LeagueConfig.GetLeagueForScore((int)account.Player.Data.MaxTrophies));
        return best >= config.LiveOpsEventsConfig.MinPlayerLeague && FeatureRules.IsUnlocked(account, config.LiveOpsEventsConfig.FeatureUnlocked);
    }

    /// <summary>The running events that rank players.</summary>
    public static IEnumerable<Event> GetActive(PlayerAccount account, long now) => account.Events.Data.Events.Where(evt => !evt.IsSpecial && (long)evt.EndsAt > now);

    /// <summary>The running event whose matches cost energy; null if there is none.</summary>
    public static Event? FindSpecial(PlayerAccount account, long now) => account.Events.Data.Events.FirstOrDefault(evt => evt.IsSpecial && (long)evt.EndsAt > now);

    /// <summary>The special event to which a match belongs that has just ended and cost energy. The event may have ended during the match.</summary>
    public static Event? FindSpecialOfMatch(PlayerAccount account, long now) => FindSpecial(account, now) ?? FindSpecial(account, now - PromotionRules.SecondsOfMatch);

    public static Event? Find(PlayerAccount account, string eventId) => account.Events.Data.Events.FirstOrDefault(evt => evt.Id == eventId);

    /// <summary>Adds the points of a match. For the special event, only matches
    /// that cost energy count. The caller takes the energy afterwards.</summary>
    public static void FinishMatch(PlayerAccount account, PlayerExitArgs match, long now)
    {
        using var _ = account.Hold();
        var skin = $"{match.Char}_{CharacterRules.Find(account, match.Char)?.ActiveSkin ?? 0}";
        var special = match.IsPayingEnergy && FindSpecialOfMatch(account, now) is { } paid && EventEnergyRules.CanPay(account, paid) ? paid : null;
        Event[] events = special == null ? [.. GetActive(account, now)] : [.. GetActive(account, now), special];
        foreach (var evt in events)
        {
            foreach (var task in evt.Tasks)
                AddScore(account, evt, task, task.CountIn(match, skin));
        }
    }

    public static void OpenChest(PlayerAccount account, string chestType, long now) =>
        Count(account, task => task.Type == EventTaskRules.OpenChest && task.ChestType == chestType, 1, now);

    /// <param name="action">"send_help" or "receive_help".</param>
    public static void HelpChest(PlayerAccount account, string action, int count, long now) =>
        Count(account, task => task.Type == EventTaskRules.HelpChest && task.HelpAction == action, count, now);

    public static void FinishMission(PlayerAccount account, MetagameMission mission, long now)
    {
        var kind = mission switch
        {
            { IsSubscriberOnly: true } => SubscriptionRules.IsSubscriber(account, now) ? "vip" : "",
            { Difficulty: > LastMissionThatIsMedium } => "hard",
            { Difficulty: LastMissionThatIsMedium } => "medium",
            _ => "easy",
        };
        Count(account, task => task.Type == EventTaskRules.FinishMission && kind.Length > 0 && task.MissionKind == kind, 1, now);
    }

    /// <summary>Marks the lowest unclaimed milestone as claimed.</summary>
    /// <returns>The rewards. The caller gives them.</returns>
    /// <exception cref="RequestException">No milestone can be claimed.</exception>
    public static IReadOnlyList<Reward> ClaimMilestone(PlayerAccount account, string eventId)
    {
        if (Find(account, eventId) is not { } evt || evt.AvailableMilestones.FirstOrDefault() is not { Rewards: { } rewards } milestone)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "No milestone waits.");

        evt.Progress = (int)milestone.Points;
        account.Events.Touch();
        return rewards;
    }

    /// <summary>Removes an event that has ended.</summary>
    /// <returns>The unclaimed rewards. The caller gives them.</returns>
    /// <exception cref="RequestException">The event is still running, or does not exist.</exception>
    public static IReadOnlyList<Reward> ClaimAll(PlayerAccount account, string eventId, long now)
    {
        if (Find(account, eventId) is not { } evt || (long)evt.EndsAt > now)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "No such event is over.");

        Remove(account, eventId);
        return [.. evt.AllPendingRewards()];
    }

    public static void Remove(PlayerAccount account, string eventId)
    {
        var events = account.Events.Data.Events;
        foreach (var evt in events.Where(evt => evt.Id == eventId).ToArray())
            events.Remove(evt);

        account.Events.Touch();
    }

    /// <summary>Marks an event as seen, which gives a reward the first time.</summary>
    /// <returns>The reward; null if there is none.</returns>
    public static Reward? See(PlayerAccount account, string eventId, long now)
    {
        if (Find(account, eventId) is not { Seen: false } evt)
            return null;

        using var _ = account.Hold();
        evt.Seen = true;
        account.Events.Touch();
        if (account.Config.LiveOpsEventsConfig.SeeEventReward is not { } reward || EventCurrencyRules.FindActive(account, now) is not { } currency)
            return null;

        EventCurrencyRules.Earn(account, currency.Name, ShopCurrency.Of(reward).EventCurrencyAmount, now);
        return new Reward(reward) { Type = currency.Name };
    }

    /// <param name="score">The score that the client has shown.</param>
    /// <exception cref="RequestException">The event does not exist.</exception>
    public static void SeeScore(PlayerAccount account, string eventId, int score)
    {
        var evt = Find(account, eventId) ?? throw new RequestException(QuenzaCodes.NotFound, "no such event");
        evt.LastSeenScore = Math.Clamp(score, 0, evt.Score);
        account.Events.Touch();
    }

    /// <summary>Counts each task of the events that run as done once.</summary>
    public static void FinishTasks(PlayerAccount account, long now) => Count(account, static _ => true, 1, now);

    private static void Count(PlayerAccount account, Func<EventTask, bool> isDone, int count, long now)
    {
        using var _ = account.Hold();
        foreach (var evt in GetActive(account, now).ToArray())
        {
            foreach (var task in evt.Tasks.Where(isDone))
                AddScore(account, evt, task, count);
        }
    }

    private static void AddScore(PlayerAccount account, Event evt, EventTask task, int count)
    {
        var points = (int)Math.Min((long)task.Points * count, int.MaxValue - evt.Score);
        if (points < 1)
            return;

        evt.Score += points;
        account.Events.Touch();
        account.Tell(new EventScored(evt, task, points));
    }
}

/// <summary>Raised when a task has brought points in a live event. The event's score already includes them.</summary>
public sealed record EventScored(Event Event, EventTask Task, int Points);
