using Game.Account.Characters;
using Game.Account.Missions;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Subscriptions;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Events;

/// <summary>Counts what players do for live events, and pays for it.</summary>
public static class EventRules
{
    private const int LastMissionThatIsMedium = 1;

    /// <summary>Live events are open to the player.</summary>
    public static bool IsOpen(PlayerAccount account)
    {
        var config = account.Config;
        var best = Math.Max((int)account.Player.Data.League, config.LeagueConfig.GetLeagueForScore((int)account.Player.Data.MaxTrophies));
        return best >= config.LiveOpsEventsConfig.MinPlayerLeague && FeatureRules.IsUnlocked(account, config.LiveOpsEventsConfig.FeatureUnlocked);
    }

    /// <summary>The events that run and rank players.</summary>
    public static IEnumerable<Event> GetActive(PlayerAccount account, long now) => account.Events.Data.Events.Where(evt => !evt.IsSpecial && (long)evt.EndsAt > now);

    /// <summary>The event whose matches cost energy; none most of the time.</summary>
    public static Event? FindSpecial(PlayerAccount account, long now) => account.Events.Data.Events.FirstOrDefault(evt => evt.IsSpecial && (long)evt.EndsAt > now);

    public static Event? Find(PlayerAccount account, string eventId) => account.Events.Data.Events.FirstOrDefault(evt => evt.Id == eventId);

    /// <summary>Counts a match; for the special event only one that costs energy, which is still to be spent.</summary>
    public static void FinishMatch(PlayerAccount account, PlayerExitArgs match, long now)
    {
        using var _ = account.Hold();
        var skin = $"{match.Char}_{CharacterRules.Find(account, match.Char)?.ActiveSkin ?? 0}";
        var special = match.IsPayingEnergy && EventEnergyRules.HasEnough(account, now) ? FindSpecial(account, now) : null;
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

    /// <summary>The lowest milestone for which the player waits to be paid.</summary>
    /// <returns>What it brings, which is still to be given.</returns>
    /// <exception cref="RequestException">There is none.</exception>
    public static IReadOnlyList<Reward> ClaimMilestone(PlayerAccount account, string eventId)
    {
        if (Find(account, eventId) is not { } evt || evt.AvailableMilestones.FirstOrDefault() is not { Rewards: { } rewards } milestone)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "No milestone waits.");

        evt.Progress = (int)milestone.Points;
        account.Events.Touch();
        return rewards;
    }

    /// <summary>Ends an event that is over.</summary>
    /// <returns>What it has left, which is still to be given.</returns>
    /// <exception cref="RequestException">It runs, or does not exist.</exception>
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

    /// <summary>The player looks at an event, which pays the first time.</summary>
    /// <returns>What he got, none the next time.</returns>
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

    /// <param name="score">What the player's program has shown him.</param>
    /// <exception cref="RequestException">There is no such event.</exception>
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

/// <summary>A task of a live event has brought points, which its score holds already.</summary>
public sealed record EventScored(Event Event, EventTask Task, int Points);
