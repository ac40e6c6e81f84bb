using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;

namespace Game.Screens.Home;

/// <summary>
/// Frequency capping of the home screen: limits how often it interrupts a player between matches. Notices, offers, reminders, rules,
/// journeys and remote popups share one limit.
/// </summary>
/// <remarks>The player's own rewards, such as presents or a new league, are not limited.</remarks>
public sealed partial class HomeCalls
{
    /// <summary>The A/B test that contains the settings.</summary>
    private const string Settings = "home_calls";

    /// <summary>The time in which live-ops rules answer an event with a popup.</summary>
    private const double SecondsToAnswer = 5;

    private double _awaitedUntil;

    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>Whether the game has just sent an event that live-ops rules answer with a popup. That popup is no interruption.</summary>
    public bool IsPopupAwaited => Runtime.Current.Time.UnscaledNow < _awaitedUntil;

    /// <summary>Whether the player is still discovering the home screen. Buttons without a reward do not ask for attention then.</summary>
    public bool IsHomeNew => IsWithin(Current.QuietMatches);

    /// <summary>Whether the home screen may interrupt: the first matches are over, and so are enough matches since the last interruption.</summary>
    public bool IsTurn => !IsWithin(Current.FirstMatches) && (PlayerPreferences.MatchesAtLastCall < 0 || Played - PlayerPreferences.MatchesAtLastCall >= Current.MatchesBetween);

    private static int Played => PlayerPreferences.NumberOfMatchesPlayed;

    private Limits Current => Caches.RemoteAbTestCache.Read<Limits>(Settings) ?? new Limits();

    /// <summary>Whether the player has played fewer than this number of matches since the tutorial.</summary>
    private bool IsWithin(int matches) => !Caches.PlayerCache.IsExperienced && Played - Math.Max(0, PlayerPreferences.MatchesAtFirstHome) < matches;

    /// <summary>Notes an interruption, from which the next one is counted.</summary>
    public void TakeTurn() => PlayerPreferences.MatchesAtLastCall = Played;

    /// <summary>Lets the next popup open whatever the limit: the player asks for it, or it is home's own question. Call it before sending the event.</summary>
    public void AwaitPopup() => _awaitedUntil = Runtime.Current.Time.UnscaledNow + SecondsToAnswer;

    /// <summary>Notes a popup. Unless it was awaited, it is an interruption.</summary>
    public void NotePopup()
    {
        if (!IsPopupAwaited)
            TakeTurn();

        _awaitedUntil = 0;
    }

    /// <param name="FirstMatches">The number of matches after the tutorial without any interruption.</param>
    /// <param name="MatchesBetween">The number of matches between two interruptions.</param>
    /// <param name="QuietMatches">The number of matches after the tutorial during which only buttons with something to do ask for attention.</param>
    [AbTestSettings(Settings)]
    private sealed record Limits(int FirstMatches = 6, int MatchesBetween = 4, int QuietMatches = 15);
}
