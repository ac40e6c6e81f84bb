/*
 * Plays sixty-one days against a local server and keeps its own books of what events and saga maps
 * owe and what they paid. On each day of play, Play closes an expired map, fetches news, claims
 * what is over, fights eight matches, claims milestones and map rewards, opens a pack and lets
 * both sides compare their accounts. The claims go through Twice, which sends them double. At the
 * end the sums must match, so a reward that is lost or paid twice shows up. The order in Play
 * matters, as fetching replaces the data that the books are made from.
 */
using Backend.Collections;
using Backend.Events;
using Backend.Hosting;
using Backend.SagaMaps;
using Game.Account;
using Game.Account.Collections;
using Game.Account.Events;
using Game.Account.Rewards;
using Game.Account.SagaMaps;
using Game.Account.TrophyRoad;
using Game.Match.Configuration;
using Game.Metagame.Collections;
using Game.Metagame.Connection;
using Game.Metagame.Events;
using Game.Metagame.SagaMaps;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Events;

/// <summary>A player plays for two months, stays away now and then, and taps everything twice.</summary>
public sealed partial class TwoMonthsTests : BothSidesTest
{
    private const int Day = 24 * 60 * 60;

    /// <summary>By this day, two saga maps have ended, and the player has claimed their remaining rewards.</summary>
    private const int LastDay = 60;

    /// <summary>
    /// The fixed seed makes each run play the same matches, so the ranges asserted at the end hold.
    /// </summary>
    private readonly RandomSource _random = new(7);
    /// <summary>
    /// Numbers of rewards by event id, not their amounts.
    /// </summary>
    private readonly Dictionary<string, (int Due, int Paid)> _events = [];
    private readonly HashSet<string> _maps = [];
    /// <summary>
    /// The expiry time of a currency identifies its season.
    /// </summary>
    private readonly HashSet<long> _seasons = [];
    /// <summary>
    /// Covers all saga maps together; Due grows only when a map has expired.
    /// </summary>
    private (int Due, int Paid) _journeys;
    private int _chapters;

    public TwoMonthsTests()
    {
        // Done in the constructor, so the settings are in place before the test logs in.
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigAbTests.Defaults["collections_enabled"] = "true";
        Config.ConfigCollections = new ConfigCollections();
    }

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial AccountRefresh Truth { get; }
    [Dependency] private static partial MetagameLiveOpsEventsClient Events { get; }
    [Dependency] private static partial MetagameSagaMapClient Journey { get; }
    [Dependency] private static partial MetagameLiveOpsCollectionsClient Collections { get; }

    /// <summary>
    /// Null until the first fetch, so CloseMap asks HasData before it reads the map.
    /// </summary>
    private SagaMap Map => Caches.SagaMapCache.Map!;

    [Fact]
    public void Events_maps_and_an_album_pay_for_everything_once()
    {
        Login();
        Change(static account =>
        {
            (account.Player.Data.League, account.Player.Data.Trophies, account.Player.Data.MaxTrophies) = (5, 900, 900);
            account.Player.Touch();
            FeatureRules.Unlock(account, "events");
            FeatureRules.Unlock(account, "saga_map");
        });
        for (var day = 0; day <= LastDay; day++)
        {
            // Days 8, 17, 26, 35, 44 and 53 are skipped, so events and maps can also end while the
            // player is away.
            if (day % 9 != 8)
                Play(day);

            Wait(Day);
        }

        // The id is part of both tuples, so a failure names the event.
        Assert.All(_events, static evt => Assert.Equal((evt.Key, evt.Value.Due), (evt.Key, evt.Value.Paid)));
        Assert.InRange(_events.Count, 50, 90);
        // Two maps that have ended and the one that still runs.
        Assert.Equal(3, _maps.Count);
        Assert.InRange(_seasons.Count, 3, 4);
        // The running map hasn't been through CloseMap, so its claimed missions and levels are
        // added here.
        Assert.Equal(_journeys.Due + Map.Missions.Count(static mission => mission.Claimed) + Map.Levels.Count(static level => level.Claimed), _journeys.Paid);
        Assert.True(_journeys.Paid > 20);
        Assert.True(_chapters > 0);
    }

    private void Play(int day)
    {
        // Must come before GetSagaMap, which puts the new map in place of the expired one.
        CloseMap();
        Wait(Events.GetEvents());
        Wait(Journey.GetSagaMap());
        Wait(Collections.GetPlayerAlbums());
        _maps.Add(Map.Id);
        _seasons.UnionWith(Caches.LiveOpsEventsCache.ActiveCurrencies.Select(static currency => currency.ExpireDate.Seconds));
        ClaimWhatIsOver();
        for (var match = 0; match < 8; match++)
            Fight();

        // The client computes the results of matches by itself; here it fetches them from the server.
        Wait(Truth.Fetch());
        // On odd days the milestones stay unclaimed, which leaves some for ClaimWhatIsOver.
        if (day % 2 == 0)
            ClaimMilestones();

        Travel(isLazy: day % 5 == 0);
        Collect();
        Agree();
    }

    /// <summary>Counts the rewards that an expired saga map still owes.</summary>
    private void CloseMap()
    {
        if (!Caches.SagaMapCache.HasData || !Caches.SagaMapCache.IsExpired)
            return;

        // A level counts as done when all its missions are; one without missions would count too.
        var done = Map.Levels.Count(level => Map.GetMissions(level.Level).All(static mission => mission.IsDone));
        // Includes rewards claimed earlier, because Paid includes them as well. Two levels of
        // three missions, all done, give 6 + 2 + 1 = 9, the last for the top reward; with three
        // and one missions done it is 4 + 1 + 0 = 5.
        _journeys.Due += Map.Missions.Count(static mission => mission.IsDone) + done + (done == Map.Levels.Count ? 1 : 0);
    }

    private void ClaimWhatIsOver()
    {
        foreach (var evt in Caches.LiveOpsEventsCache.PreviousEvents)
        {
            var paid = _events.GetValueOrDefault(evt.Id).Paid;
            // Worked out from score and rank, independently of what was paid. With 12 points,
            // milestones at 5, 10 and 20 of one reward each, and two rewards for the place, 2 + 2
            // = 4 are due.
            var due = evt.Milestones.Where(milestone => milestone.Points <= evt.Score).Sum(static milestone => milestone.Rewards.Count) + (evt.RankRewards.TryGetValue((uint)evt.Rank, out var place) ? place.Rewards.Count : 0);
            // Due is replaced but Paid is added to, so an event seen again on a later day must pay
            // nothing more.
            _events[evt.Id] = (due, paid + Twice(() => Events.ClaimAllPendingRewardsFromEvent(evt.Id)).Rewards.Count);
        }
    }

    private void ClaimMilestones()
    {
        foreach (var evt in Caches.LiveOpsEventsCache.Events.ToArray())
        {
            // The event is looked up anew in each round, since a claim changes what is available.
            while (EventRules.Find(Account, evt.Id)!.AvailableMilestones.Any())
            {
                var (due, paid) = _events.GetValueOrDefault(evt.Id);
                var count = Twice(() => Events.ClaimEventMilestoneRewards(evt.Id)).Rewards.Count;
                // Both sides grow alike, so this proves nothing yet; the check comes when the
                // event is over and ClaimWhatIsOver replaces Due.
                _events[evt.Id] = (due + count, paid + count);
            }
        }
    }

    private void Travel(bool isLazy)
    {
        // Pays what CloseMap found left on the expired map.
        if (Map.HasUnclaimedRewardsFromPreviousSagaMap)
            _journeys.Paid += Twice(Journey.ClaimExpiredSagaMapRewards).Rewards.Count;

        // The array fixes the levels before the first claim changes the map. On lazy days they are
        // left, so some rewards outlast their map.
        foreach (var level in Map.LevelsSorted.Select(static level => level.Level).Where(level => !isLazy && Map.HasRewardsToClaim(level)).ToArray())
            _journeys.Paid += Twice(() => Journey.ClaimLevelReward(level)).Sources.Count;

        if (Map.ReadyToClaimTopReward)
            _journeys.Paid += Twice(Journey.ClaimTopReward).Sources.Count;

        // Moves on only from a completed level; if no selectable level is unclaimed, the selection
        // stays.
        if (Map.GetState(Map.SelectedLevel) == SagaMapLevelStateEnum.Completed && Map.Levels.FirstOrDefault(level => Map.IsSelectable(level.Level) && !level.Claimed) is { } next)
            Wait(Journey.SelectLevel(next.Level));
    }

    private void Collect()
    {
        // Puts one pack into the account, so that OpenPack has something to open.
        Change(account => RewardRules.Earn(account, [new Reward { Category = RewardCategory.Pack, Type = "3", Amount = 1, Rarity = 3 }], Now));
        Twice(() => Collections.OpenPack());
        var album = CollectionRules.FindActive(Account)!;
        foreach (var chapter in album.Chapters.Where(static chapter => chapter.Achievement.CanBeClaimed()).ToArray())
        {
            Twice(() => Collections.GetRewardForCompletedMilestone(album.Id, chapter.Index, MilestoneType.Chapter));
            _chapters++;
        }
    }

    /// <summary>
    /// Both calls start before either is awaited and must share one task, so the answer is counted
    /// once.
    /// </summary>
    private T Twice<T>(Func<Task<T>> claim)
    {
        var (first, second) = (claim(), claim());
        Assert.Same(first, second);
        return Wait(first);
    }

    /// <summary>
    /// Places run from 1 to 6 and kills from 0 to 7; about one victim in three is a guard_red, the
    /// others are foxes.
    /// </summary>
    private void Fight() => Report(new PlayerExitArgs
    {
        Char = Account.Inventory.Data.SelectedCharId,
        RankPosition = _random.Next(6) + 1,
        TeamSize = 1,
        MilesRan = _random.Next(1200),
        MilesSwan = _random.Next(120),
        MedkitsUsed = _random.Next(4),
        HasMostKills = _random.Next(2) == 0,
        Kills = { Enumerable.Range(0, _random.Next(8)).Select(_ => new PlayerStatsKill { Biome = "bush", OtherBiome = "water", OtherCharID = _random.Next(3) == 0 ? "guard_red" : "fox" }) },
    });

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        Plans = [Read<EventPlan>("events"), Read<SagaMapPlan>("saga-map"), Read<AlbumPlan>("album")],
    };

    /// <summary>
    /// The default parser throws on an unknown field, so a misspelt name in a plan fails the test.
    /// </summary>
    private static T Read<T>(string file) where T : IMessage<T>, new() => JsonParser.Default.Parse<T>(Assets.LoadText(file));
}
