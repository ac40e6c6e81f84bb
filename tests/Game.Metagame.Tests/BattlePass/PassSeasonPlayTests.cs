/*
 * Plays a whole battle pass season in steps of six hours, on a client and a server that compute
 * the account separately. Each step finishes a match, claims missions and rewards at random times,
 * moves the clock and compares both sides. The tiers claimed in each lane are collected in _free
 * and _premium, and must in the end equal the tiers reached. Then the season is reset and the new
 * pass must start empty.
 */
using Backend.Hosting;
using Game.Account.Missions;
using Game.Match.Configuration;
using Game.Metagame.BattlePass;
using Game.Metagame.Matches;
using Game.Metagame.Missions;
using Game.Metagame.Seasons;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.BattlePass;

public sealed partial class PassSeasonPlayTests : BothSidesTest
{
    private const int Hour = 60 * 60;
    private const int Day = 24 * Hour;

    /// <summary>
    /// The fixed seed makes the claims fall on the same steps in every run.
    /// </summary>
    private readonly RandomSource _random = new(11);
    private readonly List<int> _free = [], _premium = [];
    private readonly HashSet<string> _missions = [];

    public PassSeasonPlayTests() => Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());

    [Dependency] private static partial MatchProgress Progress { get; }
    [Dependency] private static partial MetagameMissionClient Missions { get; }
    [Dependency] private static partial MetagameDataBattlePassRoadClient Client { get; }
    [Dependency] private static partial MetagameSeasonClient Seasons { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private MetagameBattlePassRoadCache Pass => Caches.BattlePassRoadCache;

    [Fact]
    public void In_a_season_every_reward_of_both_lanes_arrives_once()
    {
        Login();
        // Noted before the season ends, since the reset replaces the pass and its id is how the
        // test recognises the new one.
        var (pass, tiers) = (Pass.Id, Pass.PremiumRoad.Select(static tier => tier.ScoreRequired).ToArray());
        // The step has to divide 240 hours, or the comparison below never matches and the player
        // never subscribes.
        for (var hours = 0; !Caches.SeasonCache.SeasonEnds; hours += 6)
        {
            // A player who subscribes late gets the premium rewards of all tiers that are already reached.
            if (hours == 10 * 24)
                Change(account => account.Subscription.Replace(new Subscription { IsFeatureActive = true, ExpiresAt = (ulong)(Now + 60 * Day) }));

            FinishMatch();
            if (Caches.MissionsCache.TimeToExpire() <= 0)
                Wait(Missions.GetMissions());

            if (_random.Next(2) == 0)
                FetchMissions();

            if (_random.Next(3) == 0)
                Fetch();

            Wait(6 * Hour);
            Agree();
        }

        // Collects what the random claims left over. Comparing whole lists finds a missing tier, a
        // tier claimed twice and a wrong order. The check on the length keeps a season with few
        // points from passing while proving little.
        Fetch();
        int[] reached = [.. tiers.Where(points => points <= Pass.Score)];
        Assert.True(reached.Length > tiers.Length / 2, $"The season has brought {Pass.Score} points only.");
        Assert.Equal(reached, _free);
        Assert.Equal(reached, _premium);

        Seasons.ProcessSeasonReset();
        Until(() => Pass.Id != pass);
        // Nothing claimed is -1 and not 0, because the first tier costs 0 points and claiming it
        // gives 0.
        Assert.Equal((0, -1, -1), (Pass.Score, Pass.FreeClaimed, Pass.PremiumClaimed));
        Agree();
    }

    protected override AccountServerOptions Configure(AccountServerOptions options)
    {
        // The first reward is a gift that costs no points.
        var plan = JsonParser.Default.Parse<PlayerBattlePass>(Assets.LoadText("battle-pass"));
        // Leaving out ScoreRequired makes it 0. The index is read before the insertion, so the
        // gift copies the plan's second tier.
        plan.FreeRoad.Insert(0, new PlayerBattlePassPoint { Rewards = plan.FreeRoad[1].Rewards });
        plan.PremiumRoad.Insert(0, new PlayerBattlePassPoint { Rewards = plan.PremiumRoad[1].Rewards });
        return options with { Plans = [plan] };
    }

    /// <summary>Claims all waiting rewards with double taps, and taps once more when none is left.</summary>
    private void Fetch()
    {
        foreach (var (isPremium, fetched) in ((bool, List<int>)[])[(false, _free), (true, _premium)])
        {
            while (true)
            {
                // Both claims start before either is awaited, and must get the very same answer.
                // An answer without rewards ends the lane; otherwise the claimed mark now names
                // the tier just fetched.
                var (first, second) = (Client.Claim(isPremium), Client.Claim(isPremium));
                var got = Wait(first);
                Assert.Same(got, Wait(second));
                if (got.Rewards.Count == 0)
                    break;

                fetched.Add(isPremium ? Pass.PremiumClaimed : Pass.FreeClaimed);
            }
        }
    }

    private void FetchMissions()
    {
        foreach (var mission in Caches.MissionsCache.DailyMissions)
        {
            // Both values are read before claiming, as the claim changes them. The score may rise
            // by the reward once, although two claims are sent, and a mission that can't be
            // claimed must bring nothing.
            var (canClaim, before) = (MissionRules.CanClaim(mission, Now), Pass.Score);
            var (first, second) = (Missions.ClaimMission(mission.Id), Missions.ClaimMission(mission.Id));
            Assert.Equal(canClaim, Wait(first).Rewards.Count > 0);
            Assert.Equal(Wait(first).Rewards, Wait(second).Rewards);
            Assert.Equal(canClaim ? (int)mission.Reward.Amount : 0, Pass.Score - before);
            Assert.True(!canClaim || _missions.Add(mission.Id));
        }
    }

    private void FinishMatch()
    {
        Enter();
        var match = new PlayerExitArgs
        {
            Char = Account.Inventory.Data.SelectedCharId,
            RankPosition = 1,
            TeamSize = 1,
            MilesRan = 700,
            MedkitsUsed = 4,
            Kills = { Enumerable.Range(0, 6).Select(static kill => new PlayerStatsKill { Biome = "bush", OtherBiome = "ground", OtherCharID = kill % 2 == 0 ? "fox" : "guard_blue", OtherOnRedzone = true }) },
            GoldReceived = 10,
        };
        // The same result goes to the server and then to the client, and each works out points and
        // missions from it. Changing only one of them makes Agree fail.
        Report(match);
        Progress.Finish(match);
    }
}
