/*
 * Puts a playable saga map into an account, so that a screen can be shown without a server.
 * Furnish parses the first map of the "saga-map" asset, lets Append join further ones to its end,
 * and stores the result in the account. It then fills in mission scores and claims the completed
 * levels through SagaMapRules, which finds the map by account and id, so storing comes before
 * claiming.
 */
using System.Text.Json.Nodes;
using Game.Account;
using Game.Account.SagaMaps;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.SagaMaps;

/// <summary>Accounts with a saga map, for screens that are opened on their own.</summary>
public static partial class SagaMapSamples
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>
    /// Nine days, 777,600 seconds, counted from the moment of furnishing.
    /// </summary>
    private const long SecondsLeft = 9 * 24 * 60 * 60;

    /// <param name="levels">The number of completed levels.</param>
    /// <param name="maps">The number of the game's maps that are joined to one.</param>
    public static SagaMap Furnish(PlayerAccount account, int levels = 3, int maps = 1)
    {
        var now = Runtime.Current.Time.UtcNow.TotalSeconds();
        var plan = JsonNode.Parse(Assets.LoadText("saga-map")!)!["maps"]!.AsArray();
        var map = JsonParser.Default.Parse<SagaMap>(plan[0]!.ToJsonString());
        // Asking for more maps than the asset holds joins just those that exist.
        foreach (var next in plan.Take(maps).Skip(1).Select(static next => JsonParser.Default.Parse<SagaMap>(next!.ToJsonString())))
            Append(map, next);

        (map.Id, map.CreatedAt, map.Expiration) = ("sample", new Timestamp { Seconds = now }, new Timestamp { Seconds = now + SecondsLeft });
        account.Get<SagaMap>().Replace(map);
        PlayerPreferences.LastSagaMapRulesPopupShown = map.Expiration.Seconds;
        foreach (var mission in map.Missions)
        {
            // Completed levels get exactly their target score before the claims below; later ones
            // start at 0.
            mission.Score = mission.Level <= levels ? mission.TargetScore : 0;
            if (mission.Arguments.Count > 0)
                mission.Arguments["param1"] = "penguin";
        }

        for (var level = 1; level <= levels; level++)
            SagaMapRules.Claim(account, map.Id, level);

        // With 3 completed levels this selects level 4; once all are completed it stays on the
        // last.
        map.SelectedLevel = Math.Min(levels + 1, map.Levels.Count);
        return map;
    }

    private static void Append(SagaMap map, SagaMap next)
    {
        // Both are read before anything is added, since they are the offsets: after a map of 10
        // levels, level 1 of the next becomes 11.
        var (levels, stars) = (map.Levels.Count, map.TotalStars);
        foreach (var level in next.Levels)
            (level.Level, level.StarsRequired, level.Unlocked) = (level.Level + levels, level.StarsRequired + stars, false);

        foreach (var mission in next.Missions)
            mission.Level += levels;

        map.Levels.Add(next.Levels);
        map.Missions.Add(next.Missions);
    }
}
