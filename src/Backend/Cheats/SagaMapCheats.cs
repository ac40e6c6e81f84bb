/*
 * Applies one chosen shortcut to a saga map in place, without saving it or notifying anybody; the
 * caller does both. Apply lists the unfinished missions in the order in which the mission
 * shortcuts take them, then passes levels to Clear or missions to Finish.
 */
using Game.Account.Cheats;
using Game.Account.SagaMaps;
using Protos;

namespace Backend.Cheats;

/// <summary>Changes the saga map of a tester.</summary>
internal static class SagaMapCheats
{
    public static void Apply(SagaMap map, SagaMapCheat cheat, long now)
    {
        // False sorts before true, so missions of the selected level come first and the others
        // follow by level: with level 3 selected, open missions in levels 1, 3 and 4 are taken as
        // 3, 1, 4.
        SagaMapMission[] open = [.. map.Missions.Where(static mission => !mission.IsDone).OrderBy(mission => mission.Level != map.SelectedLevel).ThenBy(static mission => mission.Level)];
        switch (cheat)
        {
            case SagaMapCheat.Expire:
                // One second in the past is enough to count as over.
                map.Expiration.Seconds = now - 1;
                break;
            case SagaMapCheat.ClearMap:
                Clear(map, map.Levels);
                foreach (var level in map.Levels)
                    level.Unlocked = level.StarsRequired <= 0;

                if (map.IsModeSelectOneLevel)
                    map.SelectedLevel = map.LevelsSorted[0].Level;

                break;
            case SagaMapCheat.ClearLevel:
                Clear(map, map.Levels.Where(level => level.Level == map.CurrentLevel));
                break;
            case SagaMapCheat.UnlockLevels:
                foreach (var level in map.Levels)
                    level.Unlocked = true;

                break;
            // Without an open mission the guard fails and nothing happens.
            case SagaMapCheat.IncreaseMission when open is [var first, ..]:
                first.Score++;
                break;
            case SagaMapCheat.FinishMission:
                Finish(map, open.Take(1));
                break;
            case SagaMapCheat.FinishLevel:
                // The array was filled before any score changed, so finishing missions does not
                // alter the selection. If it is empty, open[0] is never evaluated.
                Finish(map, open.TakeWhile(mission => mission.Level == open[0].Level));
                break;
            case SagaMapCheat.FinishMap:
                Finish(map, open);
                break;
        }
    }

    private static void Clear(SagaMap map, IEnumerable<SagaMapLevel> levels)
    {
        (map.Completed, map.ReadyToClaimTopReward) = (false, false);
        foreach (var level in levels)
        {
            level.Claimed = false;
            foreach (var mission in map.GetMissions(level.Level))
            {
                // Only claimed missions have added their stars to the map, so only those are taken
                // off. This must precede the reset of Claimed.
                map.Stars -= mission.Claimed ? mission.Stars : 0;
                (mission.Score, mission.Claimed) = (0, false);
            }
        }
    }

    private static void Finish(SagaMap map, IEnumerable<SagaMapMission> missions)
    {
        foreach (var mission in missions)
        {
            mission.Score = mission.TargetScore;
            // The mission may belong to a level that is still locked.
            map.GetLevel(mission.Level)!.Unlocked = true;
        }
    }
}
