/*
 * Fills an account with a half-finished battle pass, an active subscription feature and missions
 * of two days. The road comes from the text asset "battle-pass", which is parsed into a new
 * message on each call, so one caller's changes don't reach another. Furnish prepares the
 * characters before the pass, while ListEverything only reads the road and leaves accounts alone.
 */
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Seasons;
using Game.Metagame;
using Game.Screens.Characters;
using Google.Protobuf;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>A player in the middle of a season, with a day's missions.</summary>
public static partial class BattlePassSamples
{
    private const int Day = 24 * 60 * 60;

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    public static void Furnish(PlayerAccount account)
    {
        CharacterSamples.Furnish(account);
        FurnishPass(account);
    }

    /// <summary>All rewards of a season, for a player who has claimed none of them.</summary>
    public static IReadOnlyCollection<Reward> ListEverything()
    {
        var (pass, all) = (ReadPass(), new List<Reward>());
        foreach (var reward in pass.FreeRoad.Concat(pass.PremiumRoad).SelectMany(static tier => tier.Rewards.Rewards))
            RewardUtils.Add(all, reward);

        return all;
    }

    public static void FurnishPass(PlayerAccount account)
    {
        // Overwrites only these four fields, and the roads stay as parsed. A free tier that needs
        // more than 125 and at most 186 points is thus earned but unclaimed.
        var (now, pass) = (Caches.Clock.Now(), ReadPass());
        (pass.BattlePassId, pass.Score, pass.FreeClaimed, pass.EndsAt) = ("sample", 186, 125, (ulong)(now + 9 * Day));
        account.BattlePassRoad.Replace(new DataBattlePassRoad { PlayerBattlePass = pass });
        SeasonRules.Join(account, now);
        account.Subscription.Replace(new Subscription { IsFeatureActive = true, AllowNewSubscribers = true });
        account.Missions.Replace(new DataMissions
        {
            Missions =
            {
                Mission(now, "kill_guards", 2, 4, isForSubscribers: true), Mission(now, "use_medkits", 0, 3), Mission(now, "kill_animals", 1, 4), Mission(now, "win_round", 2, 1), Mission(now, "miles_ran", 3, 0),
                Mission(now - Day, "open_match_chest", 2, 1, isForSubscribers: true), Mission(now - Day, "kill_animals", 0, 3), Mission(now - Day, "miles_ran", 1, 640), Mission(now - Day, "win_round", 2, 0), Mission(now - Day, "use_medkits", 3, 0),
            },
        });
    }

    /// <summary>
    /// Whole-number division drops the time of day, so now - Day yields yesterday's number.
    /// Expiration follows the clock instead of the argument: at 100,000 seconds it is (1 + 1) *
    /// 86,400 = 172,800 for the missions of both days.
    /// </summary>
    private static Mission Mission(long day, string type, int difficulty, int score, bool isForSubscribers = false) => new()
    {
        Id = $"{day / Day}-{type}",
        Type = type,
        Difficulty = difficulty,
        Score = score,
        SubscriberOnly = isForSubscribers,
        Day = (int)(day / Day),
        Expiration = (ulong)(Caches.Clock.Now() / Day + 1) * Day,
    };

    private static PlayerBattlePass ReadPass() => JsonParser.Default.Parse<PlayerBattlePass>(Assets.LoadText("battle-pass"));
}
