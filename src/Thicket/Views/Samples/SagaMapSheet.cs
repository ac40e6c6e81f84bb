/*
 * Opens the saga map with a given number of levels done and, if asked, a level's missions or the
 * lighting of the way onward. Show furnishes the account before the map opens and leaves the rest
 * to tasks it does not await. For the way, LightUp completes the next level and claims its reward
 * from a sample server, whose answer it prepares itself.
 */
using System.Globalization;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.SagaMaps;
using Game.Metagame;
using Game.Metagame.SagaMaps;
using Game.Screens.Navigation;
using Game.Screens.SagaMaps;
using Protos;

namespace Thicket.Views;

/// <summary>
/// Shows the saga map after 12 levels, "SagaMap.12", the missions of the next level, "SagaMap.12.Level", or of another one, "SagaMap.12.Level.20", or
/// how the way to the next level lights up, "SagaMap.12.Way".
/// </summary>
[View]
internal sealed class SagaMapSheet : IView
{
    private const double SecondsBeforeWay = 2.4;

    public static bool Show(string name)
    {
        if (name.Split('.') is not ["SagaMap", var number, .. var page] || !int.TryParse(number, CultureInfo.InvariantCulture, out var levels))
            return false;

        var account = SampleScreens.LogIn();
        SagaMapSamples.Furnish(account, levels, maps: 3);
        var map = SampleScreens.Open<SagaMapViewController>(account);
        // Without a number the level after the finished ones opens: "SagaMap.12.Level" gives 13,
        // "SagaMap.12.Level.20" gives 20.
        if (page is ["Level", .. var level])
            map.OpenLevel(level.Length > 0 ? int.Parse(level[0], CultureInfo.InvariantCulture) : levels + 1).Forget();
        else if (page is ["Way"])
            LightUp(account, levels + 1).Forget();

        return true;
    }

    private static async Task LightUp(PlayerAccount account, int level)
    {
        // Leaves the map on show for 2.4 seconds before the level is completed.
        await GameTask.Delay(SecondsBeforeWay);
        var map = SagaMapRules.Find(account)!;
        // Brings the missions to their target before the map is cloned below, so that the server's
        // copy holds the completed level too.
        foreach (var mission in map.GetMissions(level))
            mission.Score = mission.TargetScore;

        // The server needs its own copy of the account.
        var theirs = new PlayerAccount(account.Config);
        // A clone keeps the claim on the server's side from changing the map that the player's
        // account still holds.
        theirs.Get<SagaMap>().Replace(map.Clone());
        // Has to be registered before the claim at the end, which this answers. The handler claims
        // on the server's account, then returns its updated map with the rewards drawn for the
        // player, using a constant seed for the same draws each time.
        Runtime.Current.Get<SampleServer>().Answer("metagame.sagaMapHandler.claimLevelReward", _ =>
        {
            var rewards = SagaMapRules.Claim(theirs, map.Id, level);
            return new SagaMapRewardsWithSourceAnswer
            {
                SagaMap = SagaMapRules.Find(theirs),
                RewardsWithSourceList = new SagaMapRewardWithSourceList
                {
                    RewardsWithSource = { RandomRewards.Draw(account, rewards.Select(static reward => reward.Reward), Runtime.Current.Get<MetagameCacheCollection>().Clock.Now(), new Random(1)).Select(static reward => new SagaMapRewardWithSource { Reward = reward }) },
                },
            };
        });
        await Runtime.Current.Get<MetagameSagaMapClient>().ClaimLevelReward(level);
    }
}
