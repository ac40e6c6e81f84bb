/*
 * Tests the cheats that testers use to give themselves rewards, trophies, characters and progress.
 * Most of them go through ICheats to a running server, which allows them or not according to
 * _allowsCheats. The saga map needs no server, since SagaMapCheats.Apply changes a map in memory.
 */
using Backend.Cheats;
using Backend.Hosting;
using Game.Account.Ads;
using Game.Account.Characters;
using Game.Account.Cheats;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Cheats;

public sealed class CheatTests : ServerTest
{
    /// <summary>
    /// Configure copies this into the server's options, so a change takes effect with the next
    /// server: the first test calls Stop, sets it to false and logs in again.
    /// </summary>
    private bool _allowsCheats = true;

    [Fact]
    public async Task Only_servers_that_allow_cheats_give_presents()
    {
        var ann = await Login();
        var gold = await ann.Look(static account => account.Wallet.Gold);
        var rewards = (await ICheats.Over(ann).GiveMultipleRewards()).Rewards;
        Assert.Equal(gold + (int)rewards[0].Amount, await ann.Look(static account => account.Wallet.Gold));
        var treasure = new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 777 } } };
        var gems = await ann.Look(static account => account.Wallet.Gems);
        Assert.Equal(treasure, await ICheats.Over(ann).GiveRewards(treasure));
        Assert.Equal(gems + 777, await ann.Look(static account => account.Wallet.Gems));
        await ICheats.Over(ann).SetAdsSegment(new DefaultInt32Args { Parameter = (int)AdsSegment.AdsWhale });
        Assert.Equal((int)AdsSegment.AdsWhale, await ann.Look(static account => account.Get<DataAdsSegment>().Data.Segment));

        await Stop();
        _allowsCheats = false;
        var bob = await Login();
        // Reflection finds the cheats, so one added to the interface later is tested too. The
        // filter on IsAbstract leaves out members with a body, such as Over.
        foreach (var cheat in typeof(ICheats).GetMethods().Where(static method => method.IsAbstract))
        {
            // Builds an empty argument for each parameter, which requires types with a
            // parameterless constructor; a string, for example, would fail here.
            object?[] args = [.. cheat.GetParameters().Select(static parameter => Activator.CreateInstance(parameter.ParameterType))];
            // The refusal has to come through the returned task. An exception thrown directly
            // inside Invoke would arrive wrapped in a TargetInvocationException and not match.
            var refusal = await Assert.ThrowsAsync<RequestException>(() => (Task)cheat.Invoke(ICheats.Over(bob), args)!);
            // The name stands on both sides so that a failure tells which cheat answered wrongly.
            Assert.Equal((cheat.Name, QuenzaCodes.NotFound), (cheat.Name, refusal.Code));
        }
    }

    [Fact]
    public async Task Testers_come_to_any_league_and_level_at_once()
    {
        Config.ConfigChars.Add(new ConfigCharacter { Id = "cat" });
        Config.ConfigLeagues.Add([new ConfigLeague(), new ConfigLeague(), new ConfigLeague { TrophiesMin = 100 }]);
        Config.ConfigCharUpgrade = new ConfigCharUpgrade { MaxLevel = 2, Levels = { new ConfigCharUpgradeLevel { Level = "1.0" }, new ConfigCharUpgradeLevel { Level = "2.0", Parent = "1.0" } } };
        var ann = await Login();
        var cheats = ICheats.Over(ann);
        // Leagues count from 0, so 2 is the third one, which begins at 100 trophies.
        await cheats.GoToLeague(new DefaultInt32Args { Parameter = 2 });
        Assert.Equal(2u, await ann.Look(static account => account.Player.Data.League));
        // Trophies are unsigned; taking away more than there are must stop at 0 and not wrap
        // around to a huge number.
        await cheats.GiveTrophies(new DefaultInt32Args { Parameter = -100_000 });
        Assert.Equal(0u, await ann.Look(static account => account.Player.Data.Trophies));
        Assert.Equal(QuenzaCodes.BadRequest, (await Assert.ThrowsAsync<RequestException>(() => cheats.GoToLeague(new DefaultInt32Args { Parameter = 99 }))).Code);

        await cheats.UnlockCharacters(new UnlockCharactersCheatArgs { DoUpgrade = true, OnlyCurrentChar = true, Level = 2 });
        // Accounts count levels from 0.
        Assert.Equal(1u, await ann.Look(static account => CharacterRules.Find(account, account.Inventory.Data.SelectedCharId)!.Level));
        // The config ends at level 2, so 99 is refused, just as league 99 is with three leagues.
        Assert.Equal(QuenzaCodes.BadRequest, (await Assert.ThrowsAsync<RequestException>(() => cheats.UnlockCharacters(new UnlockCharactersCheatArgs { DoUpgrade = true, Level = 99 }))).Code);
    }

    [Fact]
    public async Task Others_win_without_playing()
    {
        // Bob has to exist before the cheat runs, as it hands trophies to the other accounts and
        // leaves out the one that asks.
        var bob = await Login();
        var ann = await Login();
        await ICheats.Over(ann).GiveTrophiesToOthers(new DefaultInt32Args { Parameter = 70 });
        Assert.Equal((0u, 70u), (await ann.Look(static account => account.Player.Data.Trophies), await bob.Look(static account => account.Player.Data.Trophies)));
    }

    [Fact]
    public void Progress_on_the_saga_map_goes_in_both_directions()
    {
        // Starts in the middle: level 1 is done and claimed, level 2 is selected with two open
        // missions, and level 3 is still locked.
        var map = new SagaMap
        {
            SelectedLevel = 2,
            Stars = 3,
            Levels = { new SagaMapLevel { Level = 1, Unlocked = true, Claimed = true }, new SagaMapLevel { Level = 2, StarsRequired = 3, Unlocked = true }, new SagaMapLevel { Level = 3, StarsRequired = 6 } },
            Missions =
            {
                new SagaMapMission { Level = 1, Score = 5, TargetScore = 5, Stars = 3, Claimed = true },
                new SagaMapMission { Level = 2, TargetScore = 5 }, new SagaMapMission { Level = 2, TargetScore = 5 }, new SagaMapMission { Level = 3, TargetScore = 5 },
            },
        };
        // The rows build on one another, as they all change the same map. IncreaseMission adds 1
        // to the first open mission of level 2, FinishMission fills it to 5, and FinishLevel fills
        // the other. ClearLevel empties both but keeps level 1. After ClearMap one level is
        // unlocked and the stars are gone; FinishMap brings back scores and levels but no stars.
        // The last row finds no open mission and changes nothing.
        foreach (var (cheat, scores, levels, stars) in new[]
        {
            (SagaMapCheat.IncreaseMission, "5 1 0 0", 2, 3), (SagaMapCheat.FinishMission, "5 5 0 0", 2, 3), (SagaMapCheat.FinishLevel, "5 5 5 0", 2, 3), (SagaMapCheat.ClearLevel, "5 0 0 0", 2, 3),
            (SagaMapCheat.UnlockLevels, "5 0 0 0", 3, 3), (SagaMapCheat.ClearMap, "0 0 0 0", 1, 0), (SagaMapCheat.FinishMap, "5 5 5 5", 3, 0), (SagaMapCheat.FinishMission, "5 5 5 5", 3, 0),
        })
        {
            SagaMapCheats.Apply(map, cheat, now: 0);
            Assert.Equal((cheat, scores, levels, stars), (cheat, string.Join(' ', map.Missions.Select(static mission => mission.Score)), map.Levels.Count(static level => level.Unlocked), map.Stars));
        }
    }

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { AllowsCheats = _allowsCheats };
}
