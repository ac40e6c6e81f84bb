using Game.Account.Missions;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Missions;

public sealed class MissionTests : ServerTest
{
    private const int Day = 24 * 60 * 60;

    public MissionTests() => Config.ConfigMissions = new ConfigMissions
    {
        Missions = { Enumerable.Range(0, 9).Select(static number => new ConfigMission { Type = $"dance_{number}", TargetScores = { 1, 2, 3, 4 } }) },
        DifficultyRewards = { Gold(10), Gold(20), Gold(30), Gold(40) },
        PremiumRewards = { Gold(99) },
        ReplaceStartPrice = 10,
        ReplaceMultiplierPrice = 2,
    };

    [Fact]
    public async Task Each_day_brings_other_missions_and_leaves_those_of_yesterday()
    {
        var ann = await Login();
        var first = ann.Welcome.DataMissions.Missions;
        Assert.Equal([(2, true), (0, false), (1, false), (2, false), (3, false)], first.Select(static mission => (mission.Difficulty, mission.SubscriberOnly)));
        Assert.Equal(5, first.Select(static mission => mission.Type).Distinct().Count());
        Assert.Equal(Day / 2, (long)first[0].Expiration - Now);

        Wait(Day);
        var next = (await IMissions.Over(ann).GetMissions()).DataMissions.Missions;
        Assert.Equal(first.Select(static mission => mission.Id), next.Take(5).Select(static mission => mission.Id));
        Assert.Equal((10, Day / 2), (next.Count, (long)next[0].Expiration - Now));

        // A mission with progress is kept for players who were away for days.
        await ann.Change(account => MissionRules.Count(account, next[6].Type, 1, Now));
        Wait(3 * Day);
        var last = (await IMissions.Over(ann).GetMissions()).DataMissions.Missions;
        Assert.Equal([next[6].Id, next[9].Id], last.Take(2).Select(static mission => mission.Id));
        Assert.Equal((7, last[2].Day), (last.Count, last[0].Day + 1));
        Assert.Equal(10u, Assert.Single((await IMissions.Over(ann).Claim(new DefaultArgs { Parameter = last[0].Id })).Rewards).Amount);

        // Players who forget to claim a reward get it when the mission ends.
        await ann.Change(account => MissionRules.Count(account, last[3].Type, 1, Now));
        var gold = await ann.Look(static account => account.Player.Data.Gold);
        foreach (var paid in (uint[])[0, 10])
        {
            Wait(Day);
            await IMissions.Over(ann).GetMissions();
            Assert.Equal(gold + paid, await ann.Look(static account => account.Player.Data.Gold));
        }

        Wait(3 * Day);
        Assert.Equal(5, (await IMissions.Over(ann).GetMissions()).DataMissions.Missions.Count);
    }

    [Fact]
    public async Task Duo_missions_come_only_if_duo_is_also_open_on_their_second_day()
    {
        var types = Config.ConfigMissions.Missions;
        while (types.Count > 5)
            types.RemoveAt(0);

        types[0].Type = MetagameMissionsType.PlayDuoMode;
        Config.ConfigGameMode = new ConfigGameMode
        {
            Slots =
            {
                new GameModeSlot { Key = "duo", StartDate = Now / Day * Day, Cycle = new GameModeSlotCycle { Interval = 7 * Day, Duration = 2 * Day }, GameModes = { new DataGameMode { Key = "duo", TeamSize = 2 } } },
            },
        };
        var ann = await Login();
        Assert.Contains(ann.Welcome.DataMissions.Missions, static mission => mission.Type == MetagameMissionsType.PlayDuoMode);
        Wait(Day);
        Assert.DoesNotContain((await IMissions.Over(ann).GetMissions()).DataMissions.Missions.Skip(5), static mission => mission.Type == MetagameMissionsType.PlayDuoMode);
    }

    [Fact]
    public async Task Nobody_has_to_upgrade_animals_that_are_on_the_highest_level()
    {
        var types = Config.ConfigMissions.Missions;
        while (types.Count > 4)
            types.RemoveAt(0);

        types.Add(new ConfigMission { Type = MetagameMissionsType.UpgradeChars, TargetScores = { 1, 1, 1, 1 } });
        Config.ConfigChars.Add(new ConfigCharacter { Id = "gorilla" });
        Config.ConfigCharUpgrade = new ConfigCharUpgrade { MaxLevel = 2, Levels = { new ConfigCharUpgradeLevel { Level = "1.0" }, new ConfigCharUpgradeLevel { Level = "2.0", Parent = "1.0" } } };
        var ann = await Login();
        Assert.Contains(ann.Welcome.DataMissions.Missions, static mission => mission.Type == MetagameMissionsType.UpgradeChars);

        await ann.Change(static account =>
        {
            account.Inventory.Data.Characters[0].Level = 1;
            account.Inventory.Touch();
        });
        Wait(Day);
        Assert.DoesNotContain((await IMissions.Over(ann).GetMissions()).DataMissions.Missions.Skip(5), static mission => mission.Type == MetagameMissionsType.UpgradeChars);
    }

    [Fact]
    public async Task A_mission_pays_once_and_only_when_it_is_done()
    {
        var ann = await Login();
        var easy = new DefaultArgs { Parameter = ann.Welcome.DataMissions.Missions[1].Id };
        await Refuses(() => IMissions.Over(ann).Claim(easy));

        await ann.Change(account => MissionRules.Count(account, ann.Welcome.DataMissions.Missions[1].Type, 1, Now));
        Assert.Equal(10u, Assert.Single((await IMissions.Over(ann).Claim(easy)).Rewards).Amount);
        await Refuses(() => IMissions.Over(ann).Claim(easy));
        Assert.Equal(ann.Welcome.DataPlayer.Gold + 10, await ann.Look(static account => account.Player.Data.Gold));
    }

    [Fact]
    public async Task Subscribers_pay_the_servers_price_for_another_mission()
    {
        var ann = await Login();
        var mission = ann.Welcome.DataMissions.Missions[2];
        await ann.Change(static account => account.Wallet.EarnGems(100));
        await Refuses(() => Replace(mission.Id, 10));

        await ann.Change(account => account.Subscription.Replace(new Subscription { ExpiresAt = (ulong)Now + 10 }));
        await Refuses(() => Replace(mission.Id, 0));
        var other = (await Replace(mission.Id, 10)).Missions;
        Assert.Equal((5, 1), (other.Count, other[2].Difficulty));
        Assert.NotEqual(mission.Type, other[2].Type);
        await Refuses(() => Replace(other[2].Id, 10));

        Task<ReplaceMissionAnswer> Replace(string id, int gems) => IMissions.Over(ann).ReplaceMission(new ReplaceMissionArgs { MissionID = id, GemsCost = gems });
    }

    private static Reward Gold(uint amount) => new() { Category = RewardCategory.Currency, Type = "soft", Amount = amount };
}
