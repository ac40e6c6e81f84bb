/*
 * Builds fixed sample data for the screens of live events: events in an account, an offer in the
 * shop and answers from SampleServer. Furnish does most of the work. It takes a daily, a weekly
 * and a special event from the "events" asset through Plan and gives them scores and end times.
 * The other public methods then change one event or add one. TurnSpecialEvent and WinSpecialEvent
 * look up the special event in the account, so it must already be there, and only once. End times
 * are counted from the current time, so the samples do not go stale.
 */
using System.Text.Json;
using Game.Account;
using Game.Account.Events;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame;
using Game.Platform.Clock;
using Game.Screens.BattlePass;
using Game.Screens.Navigation;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.Events;

/// <summary>Live events for samples of screens.</summary>
public static partial class EventSamples
{
    /// <summary>
    /// The special event lasts 72 hours and has 200,000 seconds left, about 55.5 hours, so it looks
    /// as if it began about 16.5 hours ago. SecondsLeft must stay below the duration for that to
    /// hold.
    /// </summary>
    private const ulong SecondsOfSpecialEvent = 259_200, SecondsLeft = 200_000;
    private const int Hour = 60 * 60, Day = 24 * Hour, RankStep = 5;

    /// <summary>
    /// The lists have 11 and 4 entries, which share no divisor, so a pair of name and clan comes
    /// back only after 44 places.
    /// </summary>
    private static readonly string[] Names = ["半糖奶茶", "Juniper", "爱吃锦鲤", "Bo", "夏天的西瓜", "Margarethe 7", "小浣熊", "Finn", "慢慢的乌龟", "Cleo 7", "Dot"];
    private static readonly string[] Clans = ["月夜狐", "Otter Bay", "雪山猛虎", ""];

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>The event that most samples are about.</summary>
    public static Event First => Caches.LiveOpsEventsCache.ActiveEvents()[0];

    /// <summary>A player in the middle of all running events.</summary>
    public static void Furnish(PlayerAccount account)
    {
        BattlePassSamples.Furnish(account);
        var now = Caches.Clock.Now();
        // Works on a copy of the source configuration, so the source message itself keeps its own
        // league and feature values.
        account.Config.LiveOpsEventsConfig.UpdateConfig(new ConfigEvents(account.Config.Source.ConfigEvents) { MinPlayerLeague = 0, FeatureUnlocked = "" });
        // Each call of Plan parses the asset again and returns new objects, so the changes below
        // stay within this account. The scores give mixed states: with 12 points claimed and 34
        // reached, the daily event has its milestones from 13 to 34 points open for claiming. The
        // special event was last seen at 41 of its 58 points, which leaves a gain of 17 to show.
        var (daily, weekly, special) = (Plan(0)[0], Plan(1)[0], Plan(2)[0]);
        (daily.Id, daily.Score, daily.Progress, daily.Duration, daily.EndsAt) = ("daily-1", 34, 12, Day, (ulong)(now + 9 * Hour));
        (weekly.Id, weekly.Score, weekly.Duration, weekly.EndsAt) = ("weekly-1", 12, 6 * Day, (ulong)(now + 4 * Day));
        (special.Id, special.Score, special.Progress, special.LastSeenScore, special.Duration, special.EndsAt) = ("special-1", 58, 18, 41, SecondsOfSpecialEvent, (ulong)now + SecondsLeft);
        daily.Seen = weekly.Seen = special.Seen = true;
        // Replaces the whole set of events, so the account holds exactly these three, whatever it
        // held before.
        account.Events.Replace(new DataEvents
        {
            Events = { daily, weekly, special },
            SeasonalCurrencies = { new SeasonalCurrency { Name = "tickets", Amount = 145, ExpireDate = new Timestamp { Seconds = now + 12 * Day } } },
        });
        account.Player.Data.Name = "勇敢的小狮子";
        // Refers to the special event by its id, so this must come after the id has been assigned
        // above. The next refill is one hour away.
        account.Player.Data.EventEnergy = new EventEnergy { CurrentEvent = special.Id, Amount = 8, LastAutoRefillTimestamp = (ulong)now, NextEnergyRefillTimestamp = (ulong)now + Hour };
        account.Player.Touch();
        // The offer expires at the same moment as the special event, so EndsAt must be set before
        // this step.
        OfferRules.Set(account, OfferBundles.Event, new DataOfferBundle
        {
            Expiration = special.EndsAt,
            Offers =
            {
                new DataOffer
                {
                    Section = "events",
                    Type = OfferTypes.SpecialEvent,
                    Value = 2,
                    Product = new Product { Id = "energy", Rewards = { new Reward { Category = RewardCategory.Energy, Type = "energy", Amount = 10 } }, BuyInfo = new BuyInfo { Type = "hard", Price = 30 } },
                },
            },
        });

        var server = Runtime.Current.Get<SampleServer>();
        server.Answer("metagame.eventHandler.setEventSeen", static _ => new SetEventSeenAnswer());
        server.Answer("metagame.eventHandler.updateLastSeenScore", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        // Rank runs inside the lambda, so the ranking is built when a request is answered and not
        // while the account is furnished.
        server.Answer("metagame.eventHandler.getEventResults", static _ => new EventResultsAnswer { Code = QuenzaCodes.Ok, Result = Rank() });
    }

    /// <summary>Replaces the special event by another one of the calendar.</summary>
    public static void TurnSpecialEvent(PlayerAccount account, string pack)
    {
        // Single throws if the account has no special event or more than one.
        var special = account.Events.Data.Events.Single(static evt => evt.IsSpecial);
        special.Pack = pack;
        special.Tasks.Clear();
        // The pack must belong to exactly one variant in the third place of the calendar, or
        // Single throws. Only pack and tasks are swapped: id, score, milestones and end time stay
        // as they were.
        special.Tasks.Add(Plan(2).Single(evt => evt.Pack == pack).Tasks);
    }

    /// <summary>Claims all prizes of the special event.</summary>
    public static void WinSpecialEvent(PlayerAccount account)
    {
        var special = account.Events.Data.Events.Single(static evt => evt.IsSpecial);
        // Progress equal to the points of the last milestone makes ListMilestones mark them all as
        // collected, and the equal LastSeenScore leaves no new points to show. An event without
        // milestones makes Last throw.
        special.Score = special.LastSeenScore = special.Progress = (int)special.Milestones.Last().Points;
    }

    /// <summary>Ends an event, with the player in second place.</summary>
    public static void End(Event evt) => (evt.EndsAt, evt.Score, evt.Rank, evt.RankPosition) = ((ulong)Caches.Clock.Now() - Hour, 130, 2, 2);

    /// <summary>Starts the special event.</summary>
    public static Event BeginSpecialEvent(PlayerAccount account)
    {
        // Score and Progress are left unset, so the event starts without points. The end time
        // comes from the runtime's clock, not from the one in Caches that Furnish and End use.
        var special = new Event
        {
            Id = "special-1",
            Type = "event_single",
            Pack = "event_default",
            Duration = SecondsOfSpecialEvent,
            EndsAt = (ulong)Runtime.Current.Time.UtcNow.TotalSeconds() + SecondsLeft,
            EventEnergy = new EventEnergyConfig { EnergyCost = 2 },
            Tasks =
            {
                new EventTask { Type = EventTaskRules.Placement, Points = 15, PointsBase = 10, NameKey = "event_first_place_task", Arguments = { ["placement"] = "1" } },
                new EventTask { Type = EventTaskRules.Kill, Points = 3, PointsBase = 3, NameKey = "event_kill_task" },
                new EventTask { Type = EventTaskRules.KillGuard, Points = 1, PointsBase = 1 },
            },
        };
        // Adds to the events already present, unlike Furnish. The account keeps the same object
        // that is returned, so later changes by the caller also reach the account.
        account.Events.Data.Events.Add(special);
        account.Events.Touch();
        return special;
    }

    /// <summary>All events that take turns in a place of the calendar.</summary>
    private static Event[] Plan(int place) =>
        [.. JsonDocument.Parse(Assets.LoadText("events")!).RootElement.GetProperty("events")[place].GetProperty("variants").EnumerateArray().Select(static variant => JsonParser.Default.Parse<Event>(variant.GetRawText()))];

    /// <summary>
    /// Scores fall by 3 per place, from 417 for the first to 120 for the hundredth. Places 1 to 4
    /// are groups of their own, and the rest share group 5. The first three minimum scores match
    /// places 1 to 3 (417, 414, 411), so they must change with the score formula. The player's rank
    /// of 342 lies outside the listed hundred. Each fourth place, beginning with the third, falls
    /// on the empty clan name and gets no clan.
    /// </summary>
    private static EventResults Rank() => new()
    {
        RankTopPlayers =
        {
            Enumerable.Range(1, 100).Select(static place => new RankTopPlayer
            {
                Name = Names[place % Names.Length],
                Rank = (uint)place,
                RankGroup = Math.Min(place, RankStep),
                Score = (uint)(420 - place * 3),
                IsSubscriber = place % 5 == 1,
                Clan = Clans[place % Clans.Length] is { Length: > 0 } clan ? new DataClan { Id = clan, Name = clan } : null,
            }),
        },
        GroupsMinScore = { 417, 414, 411, 180, 30 },
        PlayerRank = 342,
        PlayerRankPercentage = 8,
    };
}
