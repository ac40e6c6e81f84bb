using System.Text.Json;
using Backend.Hosting;
using Backend.SagaMaps;
using Game.Account;
using Game.Account.Missions;
using Game.Account.SagaMaps;
using Game.Account.TrophyRoad;
using Game.Match.Configuration;
using Game.Metagame.SagaMaps;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.SagaMaps;

public sealed partial class SagaMapPlayTests : BothSidesTest
{
    private readonly RandomSource _random = new(3);
    private int _paid;

    public SagaMapPlayTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigAbTests.Defaults["saga_map"] = """{"starts_at": "2024-03-01T00:00:00Z", "ends_at": "2024-03-31T00:00:00Z"}""";
    }

    [Dependency] private static partial AssetDatabase Assets { get; }

    private MetagameSagaMapCache Cache => Caches.SagaMapCache;

    [Fact]
    public void Matches_and_claims_lead_to_the_end_of_the_map()
    {
        Login();
        var client = Runtime.Get<MetagameSagaMapClient>();
        Assert.False(Wait(client.GetSagaMap()));
        Change(Unlock);
        Assert.True(Wait(client.GetSagaMap()));
        Wait(client.GetSagaMap());
        for (var i = 0; !Cache.Map!.Completed; i++)
        {
            Assert.True(i < 2000);
            Play();

            // The push with the progress arrives before the answer to the next request.
            Agree();
            if (Cache.Map.LevelsSorted.FirstOrDefault(level => Cache.Map.HasRewardsToClaim(level.Level)) is { } ready)
                Claim(client, ready.Level);

            var open = Cache.Map.LevelsSorted.Where(level => Cache.Map.IsSelectable(level.Level) && !level.Claimed).ToArray();
            if (open.Length > 0 && (Cache.Map.GetState(Cache.Map.SelectedLevel) == SagaMapLevelStateEnum.Completed || _random.Next(20) == 0))
                Wait(client.SelectLevel(open[_random.Next(open.Length)].Level));

            if (Cache.Map.ReadyToClaimTopReward)
                _paid += Wait(client.ClaimTopReward()).Sources.Count;

            Agree();
            Assert.All(Cache.Map.Levels, level => Assert.Equal(level.StarsRequired <= Cache.Map.Stars, level.Unlocked));
        }

        Assert.Equal(Cache.Map.TotalStars, Cache.Map.Stars);
        Assert.Equal(Cache.Map.Missions.Count + Cache.Map.Levels.Count + 1, _paid);
    }

    [Fact]
    public void What_a_player_leaves_on_a_map_waits_on_the_next_one()
    {
        Login();
        Change(Unlock);
        var client = Runtime.Get<MetagameSagaMapClient>();
        Wait(client.GetSagaMap());
        Patience.Until(() => Cache.Map!.HasRewardsToClaim(1), () =>
        {
            Play();
            Agree();
        });

        Assert.True(Cache.GetPendingFeedback()?.PendingDelta > 0);
        var told = FindReport("SagaMapMilestoneCompleted");
        Assert.Equal("S01032024E31032024Cdefault", told.GetProperty("sagaMapSeasonID").GetString());
        Assert.Equal(Cache.Map!.GetLevel(1)!.CharId, told.GetProperty("currentCharacter").GetString());
        Assert.Matches(@"^\d\d/\d\d/\d{4} \d\d:\d\d:\d\d$", told.GetProperty("completionTime").GetString());
        var waiting = Cache.Map!.GetMissions(1).Where(static mission => mission.CanBeClaimed).Select(static mission => mission.Reward.Category).ToArray();
        Wait(28 * 24 * 60 * 60 + 1);
        Assert.True(Cache.IsExpired);
        Wait(client.GetSagaMap());
        Assert.True(Cache.Map is { HasUnclaimedRewardsFromPreviousSagaMap: true, Stars: 0 });

        var rewards = Wait(client.ClaimExpiredSagaMapRewards()).Rewards;
        Assert.Equal(waiting, rewards.Take(waiting.Length).Select(static reward => reward.Category));
        Assert.StartsWith($"{waiting[0]}_", FindReport("SagaMapEndSessionRewardsUnclaimed").GetProperty("rewardsUnclaimed").GetString());
        Agree();
    }

    /// <summary>The parameters of the last analytics event with this name.</summary>
    private JsonElement FindReport(string name) =>
        File.ReadLines(Path.Combine(Runtime.Options.PersistentFolder, "events.jsonl")).Select(static line => JsonDocument.Parse(line).RootElement)
            .Last(line => line.GetProperty("Event").GetString() == name).GetProperty("Parameters");

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = [JsonParser.Default.Parse<SagaMapPlan>(Assets.LoadText("saga-map"))] };

    private void Claim(MetagameSagaMapClient client, int level)
    {
        var open = Cache.Map!.Levels.Count(static level => level.Unlocked);

        // Two taps make one claim.
        var (claim, again) = (client.ClaimLevelReward(level), client.ClaimLevelReward(level));
        Assert.Same(claim, again);
        _paid += Wait(claim).Sources.Count;
        Assert.Equal(Cache.Map.Levels.Count(static level => level.Unlocked) - open, Cache.LastLevelsUnlocked.Count);
        Assert.True(Cache.Map.GetState(Cache.Map.SelectedLevel) == SagaMapLevelStateEnum.Unlocked || Cache.Map.Levels.All(static level => level.Claimed || !level.Unlocked));
    }

    private static void Unlock(PlayerAccount account) => FeatureRules.Unlock(account, "saga_map");

    private void Play()
    {
        var match = new PlayerExitArgs
        {
            Char = Account.Inventory.Data.SelectedCharId,
            RankPosition = _random.Next(3) + 1,
            TeamSize = _random.Next(3) + 1,
            MilesRan = _random.Next(1200),
            MilesSwan = _random.Next(120),
            MedkitsUsed = _random.Next(4),
            SecondsStandStill = _random.Next(15),
            HasMostKills = _random.Next(2) == 0,
            Kills = { Enumerable.Range(0, _random.Next(6)).Select(_ => new PlayerStatsKill { Biome = "bush", OtherBiome = "water", OtherOnRedzone = true, OtherCharID = _random.Next(2) == 0 ? "guard_red" : "fox" }) },
        };
        Report(match);
        MissionRules.FinishMatch(Account, match, Now);
    }
}
