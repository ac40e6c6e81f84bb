/*
 * Answers a player's requests about live events and keeps the events in step with arrivals,
 * matches and erasure. Event state is in the account, while scores are in the database, where
 * EventScores ranks them across players. EventMaker begins, ends and places events; EventNews
 * wraps it to schedule the next beginning and send shop offers. Claims take rewards from
 * EventRules and credit them through Earn.
 */
using Backend.Hosting;
using Backend.Matches;
using Backend.Players;
using Game.Account;
using Game.Account.Events;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Backend.Events;

/// <inheritdoc cref="IEvents"/>
internal sealed class EventHandler(Visit visit) : IEvents, IArrival, IMatchPart, IErasure
{
    private const int MostPlayersInResults = 100;

    private readonly EventScores _scores = new(visit.Database);
    private readonly EventMaker _maker = new(visit);

    private PlayerAccount Account => visit.Account;

    public void Refresh()
    {
        _scores.Forget(visit.Now);
        _maker.Refresh();
    }

    public void Await() => visit.Shared<EventNews>().Await(visit);

    public void Leave(PlayerExitArgs result) => EventRules.FinishMatch(Account, result, visit.Now);

    /// <summary>
    /// Scores are stored outside the account, so they need their own removal.
    /// </summary>
    public void Erase() => _scores.Remove(visit.Player.Id);

    public async Task<GetEventsAnswer> GetEvents(DefaultArgs args)
    {
        // Goes through EventNews instead of the maker, so that a new currency also brings its
        // offers and the next beginning is scheduled. The answer is read afterwards and contains
        // events that have just begun.
        visit.Shared<EventNews>().Refresh(visit);
        return new GetEventsAnswer { Events = { Account.Events.Data.Events }, SeasonalCurrencies = { Account.Events.Data.SeasonalCurrencies } };
    }

    public async Task<DefaultAnswer> UpdateLastSeenScore(UpdateLastSeenScoreArgs args)
    {
        EventRules.SeeScore(Account, args.EventId, args.LastSeenScore);
        return new DefaultAnswer();
    }

    public async Task<ClaimEventMilestoneAnswer> ClaimMilestoneReward(DefaultArgs eventId)
    {
        var rewards = EventRules.ClaimMilestone(Account, eventId.Parameter);
        // The rewards are credited before the progress is read, so StepClaimed shows the state
        // after the claim.
        return new ClaimEventMilestoneAnswer { Rewards = { Earn(rewards) }, StepClaimed = EventRules.Find(Account, eventId.Parameter)!.Progress };
    }

    public async Task<ClaimAllPendingRewardsAnswer> ClaimAllPendingRewards(DefaultArgs eventId)
    {
        // The result of an event that has ended may not have been asked for yet.
        if (EventRules.Find(Account, eventId.Parameter) is { } evt)
            _maker.Place(evt);

        return new ClaimAllPendingRewardsAnswer { Rewards = { Earn(EventRules.ClaimAll(Account, eventId.Parameter, visit.Now)) } };
    }

    public async Task<SetEventSeenAnswer> SetEventSeen(DefaultArgs eventId) => new() { Reward = EventRules.See(Account, eventId.Parameter, visit.Now) };

    public async Task<EventResultsAnswer> GetEventResults(DefaultArgs eventId)
    {
        var evt = EventRules.Find(Account, eventId.Parameter) ?? throw new RequestException(QuenzaCodes.NotFound, "no such event");
        var (places, place) = (new EventPlaces(_scores, evt.Id, Account.Config.LiveOpsEventsConfig.RankStep), _scores.FindPlace(evt.Id, evt.Score));
        // A player without points gets 0 for both values instead of a place. Percentages are
        // rounded up: place 7 of 200 is 3.5, shown as 4.
        var results = new EventResults { RankRewards = { evt.RankRewards }, PlayerRank = evt.Score > 0 ? place : 0, PlayerRankPercentage = evt.Score > 0 ? places.GetPercentage(place) : 0 };
        // Sorted by group, so the scores follow ascending group numbers. With 200 participants and
        // a step of 10, group 4 ends at place 20, whose score is its minimum.
        results.GroupsMinScore.Add(evt.RankRewards.Keys.Order().Select(group => places.GetMinScore((int)group)));
        // The place is looked up by score rather than counted along the list, so players with
        // equal scores share one.
        foreach (var (playerId, score) in _scores.FindBest(evt.Id, MostPlayersInResults))
            Add(results, places, playerId, score, _scores.FindPlace(evt.Id, score));

        return new EventResultsAnswer { Result = results };
    }

    private List<Reward> Earn(IEnumerable<Reward> rewards) => RandomRewards.Earn(Account, rewards, visit.Now, visit.Random);

    private void Add(EventResults results, EventPlaces places, string playerId, int score, int place)
    {
        // A ranked player who cannot be found is skipped, which leaves the list shorter but does
        // not move the others' places.
        if (visit.Find(playerId) is not { } player)
            return;

        var summary = PlayerSummary.Describe(player.Account, visit.Now);
        results.RankTopPlayers.Add(new RankTopPlayer
        {
            Score = (uint)score,
            Rank = (uint)place,
            RankGroup = places.GetGroup(place),
            Name = summary.Name,
            League = (uint)summary.League,
            IsSubscriber = summary.IsSubscriber,
            Clan = summary.Clan,
        });
    }
}
