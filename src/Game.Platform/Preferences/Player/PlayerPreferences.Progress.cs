using Protos;

namespace Game.Platform.Preferences;

/// <summary>Matches, characters and the player's progress.</summary>
public static partial class PlayerPreferences
{
    private const int SecondsAway = 6 * 60 * 60;
    private const string MatchesKey = "NumberOfMatchesPlayed";
    private const string NameKey = "Name";

    [OfPlayer(MatchesKey)] public static partial int NumberOfMatchesPlayed { get; set; }

    /// <summary>The player's name at the last login.</summary>
    [OfPlayer(NameKey)] public static partial string Name { get; set; }

    /// <summary>Whether the player has requested the deletion of the account. Only the next login shows if it was deleted.</summary>
    [OfPlayer("IsLeaving")] public static partial bool IsLeaving { get; set; }

    /// <summary>The number of matches at the player's first visit to the home screen after the tutorial.</summary>
    [OfPlayer("MatchesAtFirstHome", -1)] public static partial int MatchesAtFirstHome { get; set; }

    /// <summary>The number of matches at the last unrequested notice on the home screen.</summary>
    [OfPlayer("MatchesAtLastCall", -1)] public static partial int MatchesAtLastCall { get; set; }

    /// <summary>When the player last visited the home screen, in Unix seconds.</summary>
    [OfPlayer("LastTimeAtHome")] private static partial int LastTimeAtHome { get; set; }

    /// <summary>Whether the player returns to the home screen after some hours.</summary>
    public static bool IsBackAtHome => LastTimeAtHome > 0 && CurrentTime() - LastTimeAtHome >= SecondsAway;

    /// <summary>Whether the player browses the animals in a list, and not on their ring.</summary>
    [OfPlayer("SeesAnimalsAsCards")] public static partial bool SeesAnimalsAsCards { get; set; }

    /// <summary>The number of the order that the player has chosen for this list.</summary>
    [OfPlayer("OrderOfAnimals")] public static partial int OrderOfAnimals { get; set; }

    [OfPlayer("LastMatchRank")] public static partial int LastMatchRank { get; set; }

    /// <summary>The last match whose result this program has received.</summary>
    [OfPlayer("LastMatchId")] public static partial string LastMatchId { get; set; }

    [OfPlayer("CharacterFirst")] public static partial string CharacterFirst { get; set; }
    [OfPlayer("CharacterSecond")] public static partial string CharacterSecond { get; set; }
    [OfPlayer("CharacterThird")] public static partial string CharacterThird { get; set; }
    [OfPlayer("PendingWinStreak")] public static partial bool HasPendingWinStreakCalculation { get; set; }
    [OfPlayer("LastTrophiesSeenOnTrophyRoad")] public static partial int LastTrophiesSeenOnTrophyRoad { get; set; }
    [OfPlayer("LastMaxTrophiesSeenOnTrophyRoad")] public static partial int LastSeasonMaxTrophiesSeenOnTrophyRoad { get; set; }
    [OfPlayer("GlobalWinStreak", IsSavedLater = true)] private static partial int GlobalWinStreak { get; set; }
    [OfPlayer("MaxTrophies")] private static partial int MaxTrophies { get; set; }
    [OfPlayer("HaveEverReachedAPrestigeTitle")] private static partial bool HasHadPrestigeTitle { get; set; }

    /// <summary>Finds the account with the most matches among those that this device has on different servers.</summary>
    public static (string Name, int Matches) FindMostPlayed()
    {
        var key = Store.Keys.Where(static key => key.EndsWith(MatchesKey, StringComparison.Ordinal)).MaxBy(static key => Store.GetInt(key));
        return key == null ? ("", 0) : (Store.GetString(key[..^MatchesKey.Length] + NameKey), Store.GetInt(key));
    }

    public static void NoteTimeAtHome() => LastTimeAtHome = CurrentTime();

    /// <summary>Adds a win, and returns the new streak. Written to disk with the next save.</summary>
    public static int IncrementGlobalWinStreak() => ++GlobalWinStreak;

    public static void ResetGlobalWinStreak() => GlobalWinStreak = 0;

    /// <summary>Adds a win with a character, and returns the new streak. Written to disk with the next save.</summary>
    public static int IncrementCharacterWinStreak(string charId)
    {
        var value = Store.GetInt(WinStreak(charId)) + 1;
        Store.SetInt(WinStreak(charId), value);
        return value;
    }

    /// <summary>The number of times that the player has used an animal's special. Counted only until the player knows it.</summary>
    public static int GetUsesOfSpecial(string charId) => Store.GetInt(UsesOfSpecial(charId));

    public static void CountUseOfSpecial(string charId) => Store.SetInt(UsesOfSpecial(charId), GetUsesOfSpecial(charId) + 1);

    /// <summary>Raises the number to at least this value, which may come from another device.</summary>
    public static void NoteUsesOfSpecial(string charId, int uses) => Store.SetInt(UsesOfSpecial(charId), Math.Max(uses, GetUsesOfSpecial(charId)));

    /// <summary>The number of matches in which the player was told of a subject.</summary>
    public static int GetTimesToldOf(string subject) => Store.GetInt(TimesToldOf(subject));

    public static void CountTellingOf(string subject) => Store.SetInt(TimesToldOf(subject), GetTimesToldOf(subject) + 1);

    /// <summary>Raises the number to at least this value, which may come from another device.</summary>
    public static void NoteTimesToldOf(string subject, int matches) => Store.SetInt(TimesToldOf(subject), Math.Max(matches, GetTimesToldOf(subject)));

    /// <summary>When home last greeted the player with a piece of news, in Unix seconds; 0 if it never has.</summary>
    public static int GetTimeOfGreeting(string news) => Store.GetInt(TimeOfGreeting(news));

    public static void NoteGreeting(string news) => Store.SetInt(TimeOfGreeting(news), CurrentTime());

    public static void ResetCharacterWinStreak(string charId) => Store.SetInt(WinStreak(charId), 0);

    public static int GetMaxTrophies() => MaxTrophies;

    public static void SetMaxTrophies(int maxTrophies) => MaxTrophies = Math.Max(maxTrophies, MaxTrophies);

    public static bool CheckNewLeagueUnlocked(int leagueId) => !GetFlag(League(leagueId));

    public static void UnlockNewLeague(int leagueId) => SetFlag(League(leagueId), true);

    public static bool IsPrestigeTitleUnlocked(string charId, PrestigeTitle title) => GetFlag(Title(charId, title));

    public static void UnlockPrestigeTitle(string charId, PrestigeTitle title) => SetFlag(Title(charId, title), true);

    public static void ResetPrestigeTitle(string charId, PrestigeTitle title) => SetFlag(Title(charId, title), false);

    public static bool HaveEverReachedAPrestigeTitle() => HasHadPrestigeTitle;

    public static void ReachedAPrestigeTitle() => HasHadPrestigeTitle = true;

    public static long GetLastSeenGameModeSlotInstance(string gameModeSlotKey) => GetInt(ModeSlot(gameModeSlotKey), -1);

    /// <summary>Stores the last period of a slot's game mode that the player has seen. Written to disk with the next save.</summary>
    public static void SetLastSeenGameModeSlotInstance(string gameModeSlotKey, int value) => Store.SetInt(ModeSlot(gameModeSlotKey), value);

    [OfPlayer("UsesOfSpecial_{charId}")] private static partial string UsesOfSpecial(string charId);
    [OfPlayer("MatchesToldOf{subject}")] private static partial string TimesToldOf(string subject);
    [OfPlayer("GreetedWith_{news}")] private static partial string TimeOfGreeting(string news);
    [OfPlayer("CharWinStreak_{charId}")] private static partial string WinStreak(string charId);
    [OfPlayer("LeagueUnlocked_{leagueId}")] private static partial string League(int leagueId);
    [OfPlayer("PrestigeTitleUnlocked_{charId}_{title}")] private static partial string Title(string charId, PrestigeTitle title);
    [OfPlayer("LastSeenGameModeSlotId_{gameModeSlotKey}")] private static partial string ModeSlot(string gameModeSlotKey);
}
