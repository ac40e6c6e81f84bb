using Game.Account.AbTests;
using Game.Account.Events;
using Game.Account.Shop;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Protos;

namespace Game.Metagame.Events;

/// <summary>The live events with the player's progress and currencies.</summary>
/// <remarks>An event that has ended stays until the player has claimed its remaining rewards.</remarks>
public sealed partial class MetagameLiveOpsEventsCache : ReasonedCache<MetagameLiveOpsEventsCache, DataEvents, MetagameLiveOpsEventsCache.UpdateReason>
{
    private readonly Dictionary<string, (int All, int OfMatches)> _points = [];
    private LiveEventTaskUpdateDesc? _chestUpdate;
    private HashSet<string> _running = [];

    public MetagameLiveOpsEventsCache(MetagameCacheCollection caches)
        : base(caches, UpdateReason.Unknown)
    {
        StoredSpecialCurrencies = PlayerPreferences.GetPlayerSpecialCurrencies() ?? [];
        Hear<EventScored>(OnScored);
        React(() => SpecialEvent is { } evt ? ((long)(evt.EndsAt - evt.Duration), (int)evt.Duration) : default, ((long StartsAt, int Seconds) special) => Config.GameModeConfig.ScheduleEvent(special.StartsAt, special.Seconds));
        React(() => string.Join(' ', Running), _ => TellOfEnds());
    }

    /// <summary>The reason why observers are called.</summary>
    public enum UpdateReason
    {
        UpdatedEvents,
        FinishedEvent,
        SeenEvent,
        EarnedCurrency,
        ExpiredCurrency,
        Unknown,
    }

    [Dependency] private static partial RankedEventReports Reports { get; }

    public IReadOnlyList<Event> Events => Data.Events;

    /// <summary>Filled only while observers are being told that events have ended.</summary>
    public IReadOnlyList<Event> EventsThatJustEnded { get; private set; } = [];

    /// <summary>Filled only while observers are being told that currencies have expired.</summary>
    public IReadOnlyList<SeasonalCurrency> CurrenciesThatJustExpired { get; private set; } = [];

    /// <summary>The running event whose matches cost energy; null if there is none, or the player has no access to it.</summary>
    public Event? SpecialEvent => EventRules.FindSpecial(Account, Clock.Now()) is { } special && Account.HasSpecialEvents ? special : null;

    /// <summary>The events that have ended, latest first.</summary>
    public IReadOnlyList<Event> PreviousEvents => [.. Data.Events.Where(evt => GetTimeSinceFinished(evt) >= 0).OrderBy(GetTimeSinceFinished)];

    /// <summary>The latest ended event of each type with unclaimed rewards. Events with most rewards come first.</summary>
    public IReadOnlyList<Event> PreviousEventsWithPendingRewards =>
        [.. PreviousEvents.Where(static evt => evt.AllPendingRewards().Any()).DistinctBy(static evt => evt.Type).OrderByDescending(static evt => evt.AllPendingRewards().Count())];

    public Event? LastEventWithPendingReward => PreviousEventsWithPendingRewards is [.., var last] ? last : null;

    /// <summary>True if an event has ended, but the server has not told the player's place yet.</summary>
    public bool IsPlaceDue => Data.Events.Any(evt => evt.IsPlaceDue(Clock.Now()));

    /// <summary>True if the client should ask the server for events or a place.</summary>
    public bool IsNewsDue => IsPlaceDue || ActiveEvents().Count < Config.LiveOpsEventsConfig.NumEventsToShow;

    /// <summary>True if the client has counted points that the server has not confirmed.</summary>
    public bool IsDirty { get; private set; }

    /// <summary>True if the player has seen the results of a match that did not count for the special event.</summary>
    public bool HasSeenLostEventSummaryScreen { get; set; }

    /// <summary>The currencies that the player had when the client last ran.</summary>
    public IReadOnlyList<SeasonalCurrency> StoredSpecialCurrencies { get; }

    public IReadOnlyList<SeasonalCurrency> Currencies => Data.SeasonalCurrencies;

    /// <summary>The valid event currencies, those that expire first at the beginning.</summary>
    public IReadOnlyList<SeasonalCurrency> ActiveCurrencies => [.. Data.SeasonalCurrencies.Where(currency => GetCurrencyRemainingTimeInSeconds(currency) > 0).OrderBy(GetCurrencyRemainingTimeInSeconds)];

    public SeasonalCurrency? ActiveCurrency => EventCurrencyRules.FindActive(Account, Clock.Now());
    public SeasonalCurrency? NextCurrencyToExpire => ActiveCurrencies is [var next, ..] ? next : null;
    public int ActiveCurrencyAmount => ActiveCurrency?.Amount ?? 0;

    /// <summary>The event currency that the player gets for looking at an event.</summary>
    public int OnSeeEventRewardAmount => Config.LiveOpsEventsConfig.SeeEventReward is { } reward ? ShopCurrency.Of(reward).EventCurrencyAmount : 0;

    public override void UpdateCache(DataEvents? data)
    {
        if (data == null)
            return;

        IsDirty = false;
        PlayerPreferences.SetPlayerSpecialCurrencies(data.SeasonalCurrencies);
        Explain(UpdateReason.UpdatedEvents);
        base.UpdateCache(data);
    }

    /// <summary>Adds events that have just begun. Known events keep their local state, as client and server may have counted different matches.</summary>
    /// <remarks>Not those for which the server tells the player's place: they are over, even if this clock is a moment behind.</remarks>
    public void Begin(DataEvents news)
    {
        var (now, wasDirty) = (Clock.Now(), IsDirty);
        UpdateCache(new DataEvents
        {
            Events = { news.Events.Select(evt => evt.RankPosition == 0 && (long)evt.EndsAt > now && EventRules.Find(Account, evt.Id) is { } known ? known : evt) },
            SeasonalCurrencies = { news.SeasonalCurrencies.Select(currency => Currencies.FirstOrDefault(known => known.Name == currency.Name && known.ExpireDate.Equals(currency.ExpireDate)) ?? currency) },
        });
        IsDirty = wasDirty;
    }

    /// <summary>The running events that rank players, shortest first.</summary>
    public IReadOnlyList<Event> ActiveEvents() => [.. EventRules.GetActive(Account, Clock.Now()).OrderBy(static evt => evt.Duration)];

    /// <summary>The events to show, one of each type: the last one if it has unclaimed rewards, else
    /// the running one. The special event is included only for its unclaimed rewards.</summary>
    public IReadOnlyList<Event> EventsToShow()
    {
        var previous = PreviousEventsWithPendingRewards;
        var active = ActiveEvents().Where(evt => !previous.Any(other => other.Type == evt.Type));
        var ranked = previous.Where(static evt => !evt.IsSpecial).Concat(active).Take((int)Config.LiveOpsEventsConfig.NumEventsToShow);
        return [.. ranked.Concat(previous.Where(static evt => evt.IsSpecial)).OrderBy(static evt => evt.Duration)];
    }

    public bool IsPreviousEventWithPendingRewards(Event evt) => PreviousEventsWithPendingRewards.Contains(evt);

    public long GetEventRemainingTimeInSeconds(Event? evt) => evt == null ? 0 : Math.Max(0, (long)evt.EndsAt - Clock.Now());

    /// <summary>The seconds since the event's end. Negative while the event is running, or if it is unknown.</summary>
    public long GetEventTimeSinceFinishedInSeconds(string eventId) => EventRules.Find(Account, eventId) is { } evt ? GetTimeSinceFinished(evt) : long.MinValue;

    /// <summary>The number of unclaimed milestones of running events.</summary>
    public int CountAvailableRewards() => ActiveEvents().Sum(static evt => evt.CountAvailableRewards());

    public int CountUnseenEvents() => ActiveEvents().Count(static evt => !evt.Seen);

    public int GetRewardsAndUnseenCount() => CountAvailableRewards() + CountUnseenEvents();

    /// <summary>The number for the badge of ranked events: unclaimed milestones, unseen events, and ended events with rewards.</summary>
    public int CountRankedNews() => GetRewardsAndUnseenCount() + PreviousEventsWithPendingRewards.Count;

    /// <summary>The number for the badge of the special event: its unclaimed milestones.</summary>
    public int CountSpecialNews() => SpecialEvent?.CountAvailableRewards() ?? 0;

    public bool HasUnlockedMoreRewards() => PlayerPreferences.AvailableLiveEventsRewards < CountAvailableRewards();

    public Event? GetFirstEventWithRewardToCollect() => ActiveEvents().Where(static evt => evt.CountAvailableRewards() > 0).MinBy(static evt => evt.EndsAt);

    public Event? GetFirstUnseenEvent() => ActiveEvents().Where(static evt => !evt.Seen).MinBy(static evt => evt.EndsAt);

    public Event? GetLongestEvent() => ActiveEvents().MaxBy(static evt => evt.Duration);

    /// <summary>Stores that the player has been reminded of the running events.</summary>
    public void RememberEvents()
    {
        if (ActiveEvents().Count > 0)
            PlayerPreferences.LastTimeRememberedEvent = (int)Clock.Now();
    }

    public bool ShouldRememberEvents() =>
        Config.LiveOpsEventsConfig.ThresholdToRememberEvents is > 0 and var threshold && ActiveEvents().Count > 0 && Clock.Now() - PlayerPreferences.LastTimeRememberedEvent >= threshold;

    public int GetCurrencyAmount(string name) => EventCurrencyRules.GetAmount(Account, name, Clock.Now());

    public void EarnCurrency(string currencyName, int amount)
    {
        Explain(UpdateReason.EarnedCurrency);
        EventCurrencyRules.Earn(Account, currencyName, amount, Clock.Now());
    }

    public long GetCurrencyRemainingTimeInSeconds(SeasonalCurrency? currency) => Math.Max(0, (currency?.ExpireDate?.Seconds ?? 0) - Clock.Now());

    public string FormattedCurrencyRemainingTime(SeasonalCurrency? currency) => TimeTexts.PrettyStringFromSeconds(GetCurrencyRemainingTimeInSeconds(currency));

    public Dictionary<string, int> GetAllActiveCurrencyBalance() => ActiveCurrencies.GroupBy(static currency => currency.Name).ToDictionary(static group => group.Key, static group => group.First().Amount);

    /// <summary>The currencies that have expired since the client last ran.</summary>
    public Dictionary<string, int> GetAllExpiredCurrencyBalance() =>
        StoredSpecialCurrencies.Where(currency => currency.ExpireDate.Seconds < Clock.Now()).GroupBy(static currency => currency.Name).ToDictionary(static group => group.Key, static group => group.First().Amount);

    public bool ShouldWarnCurrencyAboutToExpire() =>
        NextCurrencyToExpire is { Amount: not 0 } next && Config.LiveOpsEventsConfig.ThresholdToWarnCurrencyExpiration is var threshold
            && Clock.Now() - PlayerPreferences.LastTimeSeenSeasonalCurrencyExpirationWarning > threshold && GetCurrencyRemainingTimeInSeconds(next) <= threshold;

    /// <summary>Counts a match, by the same rules as the server.</summary>
    /// <returns>The points gained in all events together.</returns>
    public int UpdateGameplayTasks(PlayerExitArgs match)
    {
        var before = Data.Events.Sum(static evt => evt.Score);
        EventRules.FinishMatch(Account, match, Clock.Now());
        return Data.Events.Sum(static evt => evt.Score) - before;
    }

    /// <summary>Returns the points gained by opening chests, once.</summary>
    public LiveEventTaskUpdateDesc? ConsumeChestTaskUpdate()
    {
        var update = _chestUpdate;
        _chestUpdate = null;
        return update;
    }

    /// <summary>The points gained in an event since the last reset, confirmed by the server or not.</summary>
    public int GetEventAccumulatedPoints(string eventId) => Read(eventId).All;

    /// <summary>The points gained in matches of an event since the last reset.</summary>
    public int GetEventGameplayAccumulatedPoints(string eventId) => Read(eventId).OfMatches;

    public bool HasGameplayAccumulatedPoints() => ActiveEvents().Any(evt => GetEventGameplayAccumulatedPoints(evt.Id) > 0);

    public void ResetEventsAccumulatedPoints()
    {
        _points.Clear();
        Changes.Raise();
    }

    /// <summary>Marks an event as seen. Returns the reward for the first time.</summary>
    internal Reward? See(string eventId)
    {
        Explain(UpdateReason.SeenEvent);
        return EventRules.See(Account, eventId, Clock.Now());
    }

    private IEnumerable<string> Running =>
        Data.Events.Where(evt => (long)evt.EndsAt > Clock.Now()).Select(static evt => evt.Id).Concat(ActiveCurrencies.Select(static currency => currency.Name));

    private long GetTimeSinceFinished(Event evt) => Clock.Now() - (long)evt.EndsAt;

    private (int All, int OfMatches) Read(string eventId)
    {
        Changes.Read();
        return _points.GetValueOrDefault(eventId);
    }

    private void OnScored(EventScored scored)
    {
        var (all, ofMatches) = _points.GetValueOrDefault(scored.Event.Id);
        _points[scored.Event.Id] = (all + scored.Points, ofMatches + (scored.Task.IsOfMatches ? scored.Points : 0));
        IsDirty = true;
        Reports.GainPoints(scored.Event, scored.Points);
        if (scored.Task.Type != EventTaskRules.OpenChest)
            return;

        var update = LiveEventTaskUpdateDesc.Of(scored);
        if (_chestUpdate?.HasHigherPriority(update) != true)
            _chestUpdate = update;
    }

    /// <summary>Tells observers which events and currencies have ended since the last call. Those that end together are reported together.</summary>
    private void TellOfEnds()
    {
        var before = _running;
        _running = [.. Running];
        Event[] events = [.. Data.Events.Where(evt => HasEnded(evt.Id))];
        SeasonalCurrency[] currencies = [.. Data.SeasonalCurrencies.Where(currency => HasEnded(currency.Name))];
        if (events.Length > 0)
        {
            EventsThatJustEnded = events;
            NotifyObserversWithReason(UpdateReason.FinishedEvent);
            EventsThatJustEnded = [];
        }

        if (currencies.Length > 0)
        {
            CurrenciesThatJustExpired = currencies;
            NotifyObserversWithReason(UpdateReason.ExpiredCurrency);
            CurrenciesThatJustExpired = [];
        }

        bool HasEnded(string name) => before.Contains(name) && !_running.Contains(name);
    }
}
