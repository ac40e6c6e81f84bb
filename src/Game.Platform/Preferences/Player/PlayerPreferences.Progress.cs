using System.Globalization;
using Protos;

namespace Game.Platform.Preferences;

/// <summary>Matches, characters and what the player has reached.</summary>
public static partial class PlayerPreferences
{
    public static int NumberOfMatchesPlayed
    {
        get => GetInt("NumberOfMatchesPlayed", 0);
        set => SetInt("NumberOfMatchesPlayed", value);
    }

    public static int LastMatchRank
    {
        get => GetInt("LastMatchRank", 0);
        set => SetInt("LastMatchRank", value);
    }

    public static string CharacterFirst
    {
        get => GetString("CharacterFirst", "");
        set => SetString("CharacterFirst", value);
    }

    public static string CharacterSecond
    {
        get => GetString("CharacterSecond", "");
        set => SetString("CharacterSecond", value);
    }

    public static string CharacterThird
    {
        get => GetString("CharacterThird", "");
        set => SetString("CharacterThird", value);
    }

    public static bool HasPendingWinStreakCalculation
    {
        get => IsOne("PendingWinStreak");
        set => SetFlag("PendingWinStreak", value);
    }

    public static int LastTrophiesSeenOnTrophyRoad
    {
        get => GetInt("LastTrophiesSeenOnTrophyRoad", 0);
        set => SetInt("LastTrophiesSeenOnTrophyRoad", value);
    }

    public static int LastSeasonMaxTrophiesSeenOnTrophyRoad
    {
        get => GetInt("LastMaxTrophiesSeenOnTrophyRoad", 0);
        set => SetInt("LastMaxTrophiesSeenOnTrophyRoad", value);
    }

    /// <summary>Adds a win and gives the new streak; reaches the disk with the next save.</summary>
    public static int IncrementGlobalWinStreak() => Increment("GlobalWinStreak");

    public static void ResetGlobalWinStreak() => Store.SetInt("GlobalWinStreak", 0);

    /// <summary>Adds a win with a character and gives the new streak; reaches the disk with the next save.</summary>
    public static int IncrementCharacterWinStreak(string charId) => Increment($"CharWinStreak_{charId}");

    public static void ResetCharacterWinStreak(string charId) => Store.SetInt($"CharWinStreak_{charId}", 0);

    public static int GetMaxTrophies() => GetInt("MaxTrophies", 0);

    public static void SetMaxTrophies(int maxTrophies) => SetInt("MaxTrophies", Math.Max(maxTrophies, GetMaxTrophies()));

    public static bool CheckNewLeagueUnlocked(int leagueId) => !IsSet(LeagueKey(leagueId));

    public static void UnlockNewLeague(int leagueId) => SetFlag(LeagueKey(leagueId), true);

    public static bool IsPrestigeTitleUnlocked(string charId, PrestigeTitle title) => IsOne(TitleKey(charId, title));

    public static void UnlockPrestigeTitle(string charId, PrestigeTitle title) => SetFlag(TitleKey(charId, title), true);

    public static void ResetPrestigeTitle(string charId, PrestigeTitle title) => SetFlag(TitleKey(charId, title), false);

    public static bool HaveEverReachedAPrestigeTitle() => IsOne("HaveEverReachedAPrestigeTitle");

    public static void ReachedAPrestigeTitle() => SetFlag("HaveEverReachedAPrestigeTitle", true);

    public static long GetLastSeenGameModeSlotInstance(string gameModeSlotKey) => GetInt($"LastSeenGameModeSlotId_{gameModeSlotKey}", -1);

    /// <summary>Reaches the disk with the next save.</summary>
    public static void SetLastSeenGameModeSlotInstance(string gameModeSlotKey, int value) =>
        Store.SetInt($"LastSeenGameModeSlotId_{gameModeSlotKey}", value);

    private static string LeagueKey(int leagueId) => string.Create(CultureInfo.InvariantCulture, $"LeagueUnlocked_{leagueId}");

    private static string TitleKey(string charId, PrestigeTitle title) => $"PrestigeTitleUnlocked_{charId}_{title}";

    private static int Increment(string key)
    {
        var value = Store.GetInt(key) + 1;
        Store.SetInt(key, value);
        return value;
    }
}
