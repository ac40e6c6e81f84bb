using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Preferences;

namespace Game.Screens.Home;

/// <summary>Progressive disclosure: after the tutorial, the home screen shows its features step by step over the first matches.</summary>
public sealed partial class HomeGrowth
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private const int HomecomingsOfNewcomer = 7;

    private double _grownAt;

    /// <summary>The number of matches since the tutorial; none during it.</summary>
    private int? Homecomings => !Caches.PlayerCache.TutorialStep.IsComplete ? null
        : Caches.PlayerCache.IsExperienced ? HomecomingsOfNewcomer
        : PlayerPreferences.MatchesAtFirstHome < 0 ? 0
        : Math.Clamp(PlayerPreferences.NumberOfMatchesPlayed - PlayerPreferences.MatchesAtFirstHome, 0, HomecomingsOfNewcomer);

    /// <summary>Whether a button has just appeared for the first time, so that the player looks at it.</summary>
    internal bool IsGrowing => Runtime.Current.Time.Now < _grownAt;

    /// <summary>Whether to show rewards for matches: the battle pass and the free chest.</summary>
    [Bind] public bool HasPresents => Homecomings >= 1;

    /// <summary>Whether to show what concerns other players: the profile, rankings, friends and clans.</summary>
    [Bind] public bool HasCompany => Homecomings >= 2;

    /// <summary>Whether to show live events. They are shown later if the player's league is too low for them.</summary>
    [Bind] public bool HasEvents => HasEverything || (Homecomings >= 4 && Caches.PlayerCache.MaxLeague >= Caches.Account.Config.LiveOpsEventsConfig.MinPlayerLeague);

    /// <summary>Whether to show all features.</summary>
    [Bind] public bool HasEverything => Homecomings >= HomecomingsOfNewcomer;

    /// <summary>Whether the features of this step have appeared on the present visit.</summary>
    internal bool IsNew(int homecoming) => Homecomings == homecoming && !Caches.PlayerCache.IsExperienced && PlayerPreferences.MatchesAtFirstHome + homecoming == PlayerPreferences.NumberOfMatchesPlayed;

    /// <summary>Notes an appearance that ends after some seconds.</summary>
    internal void Grow(float seconds) => _grownAt = Math.Max(_grownAt, Runtime.Current.Time.Now + seconds);

    /// <summary>Notes the player's first visit after the tutorial.</summary>
    internal void Note()
    {
        // A player with more matches than the tutorial has is not new: the account is older than this count.
        if (Caches.PlayerCache.TutorialStep.IsComplete && PlayerPreferences.MatchesAtFirstHome is < 0 or > TutorialConstants.MatchesToLearn)
            PlayerPreferences.MatchesAtFirstHome = Math.Min(PlayerPreferences.NumberOfMatchesPlayed, TutorialConstants.MatchesToLearn);
    }
}
