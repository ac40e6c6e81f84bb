using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Preferences;

namespace Game.Screens.Home;

/// <summary>Progressive disclosure: whoever has just learnt the game meets the places at home a few at a time, over his first matches.</summary>
public sealed partial class HomeGrowth
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private const int HomecomingsOfNewcomer = 7;

    /// <summary>Whoever has played more when he comes home for the first time knows the game from elsewhere, or from before this was noted.</summary>
    private const int MatchesToLearn = 1 + TutorialConstants.Matches;

    /// <summary>How many matches ago the player has learnt the game; none for whoever still does.</summary>
    private int? Homecomings => !Caches.PlayerCache.TutorialStep.IsComplete ? null
        : Caches.PlayerCache.IsExperienced ? HomecomingsOfNewcomer
        : PlayerPreferences.MatchesAtFirstHome < 0 ? 0
        : Math.Clamp(PlayerPreferences.NumberOfMatchesPlayed - PlayerPreferences.MatchesAtFirstHome, 0, HomecomingsOfNewcomer);

    /// <summary>What matches bring: the battle pass and a free chest.</summary>
    [Bind] public bool HasPresents => Homecomings >= 1;

    /// <summary>Other players: the profile, rankings, friends and clans.</summary>
    [Bind] public bool HasCompany => Homecomings >= 2;

    /// <summary>What there is to do besides. Events that are still closed to him can wait.</summary>
    [Bind] public bool HasEvents => HasEverything || (Homecomings >= 4 && Caches.PlayerCache.MaxLeague >= Caches.Account.Config.LiveOpsEventsConfig.MinPlayerLeague);

    /// <summary>All the rest.</summary>
    [Bind] public bool HasEverything => Homecomings >= HomecomingsOfNewcomer;

    /// <summary>The latest homecoming is the one that has brought this.</summary>
    internal bool IsNew(int homecoming) => Homecomings == homecoming && !Caches.PlayerCache.IsExperienced && PlayerPreferences.MatchesAtFirstHome + homecoming == PlayerPreferences.NumberOfMatchesPlayed;

    /// <summary>The player has come home.</summary>
    internal void Note()
    {
        if (Caches.PlayerCache.TutorialStep.IsComplete && PlayerPreferences.MatchesAtFirstHome is < 0 or > MatchesToLearn)
            PlayerPreferences.MatchesAtFirstHome = Math.Min(PlayerPreferences.NumberOfMatchesPlayed, MatchesToLearn);
    }
}
