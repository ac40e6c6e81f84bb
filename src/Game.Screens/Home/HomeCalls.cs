using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;

namespace Game.Screens.Home;

/// <summary>Frequency capping: whether home may call for a player who has only come back to play on. Notices, offers, reminders, rules, journeys and popups from outside share one turn.</summary>
/// <remarks>What is the player's own, as presents that wait for him or a league that he has reached, needs no turn.</remarks>
public sealed partial class HomeCalls
{
    /// <summary>The A/B test whose group holds the settings.</summary>
    private const string Settings = "home_calls";

    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>The player is still finding out what there is to do at home. Places that only want to be seen are quiet.</summary>
    public bool IsHomeNew => IsWithin(Current.QuietMatches);

    /// <summary>He has had his first matches to himself, and some since he was last called.</summary>
    public bool IsTurn => !IsWithin(Current.FirstMatches) && (PlayerPreferences.MatchesAtLastCall < 0 || Played - PlayerPreferences.MatchesAtLastCall >= Current.MatchesBetween);

    private static int Played => PlayerPreferences.NumberOfMatchesPlayed;

    private Limits Current => Caches.RemoteAbTestCache.Read<Limits>(Settings) ?? new Limits();

    /// <summary>He has played fewer matches since the tutorial.</summary>
    private bool IsWithin(int matches) => !Caches.PlayerCache.IsExperienced && Played - Math.Max(0, PlayerPreferences.MatchesAtFirstHome) < matches;

    /// <summary>Something calls for the player now.</summary>
    public void TakeTurn() => PlayerPreferences.MatchesAtLastCall = Played;

    /// <param name="FirstMatches">How many matches after the tutorial belong to the player alone.</param>
    /// <param name="MatchesBetween">How many lie between one call and the next.</param>
    /// <param name="QuietMatches">For how many after the tutorial home shows only what there is to do.</param>
    [AbTestSettings(Settings)]
    private sealed record Limits(int FirstMatches = 6, int MatchesBetween = 4, int QuietMatches = 15);
}
