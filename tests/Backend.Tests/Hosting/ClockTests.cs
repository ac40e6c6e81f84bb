/*
 * Checks that times stored while the clock was ahead are moved back when it is corrected. The test
 * moves the clock forward, lets seasons, missions, events, a chest and a saga map store their
 * times, then moves it back by the same amount. Afterwards each must lie as far in the future as
 * if the clock had been right throughout.
 */
using Game.Account.Chests;
using Game.Account.Connection;
using Game.Account.Events;
using Game.Account.Missions;
using Game.Account.SagaMaps;
using Game.Account.Seasons;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.Tests.Hosting;

/// <summary>The machine's clock was ahead, and is corrected while the server runs.</summary>
public sealed class ClockTests : ServerTest
{
    private const int Hour = 60 * 60;
    private const int Day = 24 * Hour;

    public ClockTests()
    {
        Config.ConfigMissions = new ConfigMissions { Missions = { new ConfigMission { Type = "dance", TargetScores = { 1, 2, 3, 4 } } }, DifficultyRewards = { new Reward(), new Reward(), new Reward(), new Reward() }, PremiumRewards = { new Reward() } };
        // The first season begins at the true time, so the right season after the correction is
        // the first.
        Config.ConfigSeason = new ConfigSeason { FirstSeasonTimestamp = (ulong)Now, SeasonDurationSeconds = 28 * Day };
        Config.ConfigChest = new ConfigChest { Groups = { ["default"] = new ConfigChestGroup { Types_ = { ["chest_1"] = new ConfigChestType { SecondsToOpen = 3 * Hour } } } } };
    }

    /// <summary>
    /// Five hours are longer than the chest needs. 700 days are 25 seasons of 28 days, so the
    /// server meanwhile believes that it is in season 26.
    /// </summary>
    [Theory]
    [InlineData(5 * Hour)]
    [InlineData(700 * Day)]
    public async Task Nobody_waits_for_the_time_that_it_seemed_to_be(int ahead)
    {
        var ann = await Login();
        // Taken before the clock jumps: the true end of a map that lasts four days.
        var end = Now + 4 * Day;
        Wait(ahead);
        await ISeasons.Over(ann).ProcessSeasonResetAsync(new DefaultArgs());
        await IMissions.Over(ann).GetMissions();
        await IEvents.Over(ann).GetEvents(new DefaultArgs());
        await ann.Change(account =>
        {
            account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1", League = 1 };
            ChestRules.StartUnlocking(account, 0, Now);
            account.Get<SagaMap>().Replace(new SagaMap { Id = "1", CreatedAt = new Timestamp { Seconds = Now }, Expiration = new Timestamp { Seconds = Now + 4 * Day } });
        });

        Wait(-ahead);
        // The client is told once that what it knows is outdated. Waiting for this also makes sure
        // that the correction is done before the account is examined.
        await Patience.Until(async () => (await ann.Hear(ILogin.Outdated)).Count == 1);
        // Uncorrected, the chest would open after a further five hours or 700 days instead of
        // three hours.
        Assert.Equal(Now + 3 * Hour, await ann.Look(static account => (long)account.Chests.Data.MatchChests[0].UnlockTimestamp));
        Assert.Equal(1u, await ann.Look(static account => account.Season.Data.CurrentSeasonId));
        Assert.Equal(end, (await ISagaMaps.Over(ann).GetSagaMap()).SagaMap.Expiration.Seconds);
        Assert.InRange(await ann.Look(MissionRules.GetToday), Now / Day, Now / Day + 1);
        Assert.All((await IEvents.Over(ann).GetEvents(new DefaultArgs())).Events, evt => Assert.InRange((long)evt.EndsAt, Now, Now + 2 * Day));
    }
}
