/*
 * Decides whether to ask for a rating, and opens the store page or the game's own popup.
 * CheckForRating runs the whole course: ShouldPresentRating looks for a reason, one of two ways of
 * asking is taken, and the reasons are then used up. Reasons come from session flags and from
 * saved match results. The text of the reason travels through PlayerPreferences to the analytics
 * event, and the time saved in GoToRealRating holds back later prompts.
 */
using System.Globalization;
using Game.Metagame.AbTests;
using Game.Metagame.Characters;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Platform.Reporting;
using Game.Screens.Home;

namespace Game.Screens.Rating;

/// <summary>Asks players to rate the game after moments of success, and not too often.</summary>
public sealed partial class RatingController
{
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameInventoryCache Inventory { get; }
    [Dependency] private partial MetagameRemoteAbTestCache Tests { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial HomeCalls Calls { get; }

    private const string Interaction = "RatingPopUp";
    /// <summary>
    /// Used for both writing and reading the saved time, so a change here makes times that were
    /// saved earlier unreadable. The Z is plain text to the formatter and converts nothing.
    /// </summary>
    private const string TimeFormat = "yyyy-MM-ddTHH:mm:ssZ";
    private const int UsualPeriodInMinutes = 30 * 24 * 60;
    private const int WinsBetweenPrompts = 4;

    /// <param name="screenName">The screen that the player is on.</param>
    /// <returns>Whether the player is asked now.</returns>
    public bool CheckForRating(string screenName)
    {
        if (!ShouldPresentRating())
            return false;

        if (Tests.IsAbTestFeatureOn("rating_popup_from_liveops_tool"))
        {
            Calls.AwaitPopup();
            Analytics.Send(new ShowRatingPopupQuestion());
        }
        else
        {
            ShowRatingPopUp(screenName, PlayerPreferences.RatingPopupCondition);
        }

        // Reached only when the player is asked. A reason that comes too early keeps its flag and
        // can count at a later check.
        UpdateConditionsToShowPopup();
        return true;
    }

    /// <summary>Whether it is time to ask. The reason is saved even if it is not.</summary>
    public bool ShouldPresentRating()
    {
        // All three checks run, and a later one overwrites the text of an earlier one: a new skin
        // together with a fourth win is saved as "player won 4 matches".
        var hasReason = false;
        Check(HasNewCharacter() || Session.WonNewSkin, "won new char or skin");
        Check(Session.ReachedNewLeague, "reached new league");
        Check(HasWonMatch(), $"player won {PlayerPreferences.RatingPopupWinsCount} matches");
        return hasReason && !Tests.IsAbTestFeatureOn("disable_rating_popup_v2") && !WasAskedRecently();

        void Check(bool isTrue, string condition)
        {
            if (isTrue)
                (hasReason, PlayerPreferences.RatingPopupCondition) = (true, condition);
        }
    }

    /// <param name="condition">The reason why the player is asked.</param>
    public void ShowRatingPopUp(string screenName, string condition)
    {
        Analytics.StartInteraction(Interaction);
        // Sent between start and stop because the event carries the id of the running interaction.
        Analytics.Send(new RatingPopUpShow(screenName, condition, Analytics.GetInteractionId(Interaction)));
        GoToRealRating();
        Analytics.StopInteraction(Interaction);
    }

    /// <summary>Opens the game's page in its store. Where there is none, the game's own rating popup opens.</summary>
    private void GoToRealRating()
    {
        Analytics.Send(new ShowRatingPopup());
        PlayerPreferences.LastTimeAskedForRating = Runtime.Current.Time.UtcNow.ToString(TimeFormat, CultureInfo.InvariantCulture);
        // An empty page leads straight to the game's own popup, as does a page that fails to open.
        var page = Tests.IsAbTestFeatureOn("android_new_rating_enabled") ? "" : Publisher.StoreLink;
        if (page.Length == 0 || !WebPage.Open(page))
            Screens.Open<RatingViewController>().Forget();
    }

    private void UpdateConditionsToShowPopup()
    {
        var hasWon = HasWonMatch();
        (Session.WonNewChar, Session.WonNewSkin, Session.ReachedNewLeague) = (false, false, false);
        // Marks this number of wins as used, so HasWonMatch stays false until the count changes.
        if (hasWon)
            PlayerPreferences.NumberWinLastSeenRating = PlayerPreferences.RatingPopupWinsCount;
    }

    private bool WasAskedRecently()
    {
        // Keeps the parsed time in UTC. Otherwise it would be converted to local time and the
        // comparison with UtcNow would be off by the time zone.
        const DateTimeStyles utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        // A missing or unreadable time fails to parse and counts as never asked.
        return DateTime.TryParseExact(PlayerPreferences.LastTimeAskedForRating, TimeFormat, CultureInfo.InvariantCulture, utc, out var last)
            && Runtime.Current.Time.UtcNow < last.AddMinutes(Read("rating_period_in_minutes", UsualPeriodInMinutes));
    }

    /// <summary>
    /// With too few characters unlocked, a new one is no reason to ask. The usual minimum of 0 lets
    /// any number pass.
    /// </summary>
    private bool HasNewCharacter() => Session.WonNewChar && Inventory.GetUnlockedCharactersKeys().Count >= Read("min_chars_to_show_rating_popup", 0);

    private static bool HasWonMatch()
    {
        var wins = PlayerPreferences.RatingPopupWinsCount;
        // The last match must be a win and its count not yet used. Counts of 1, 4, 8 and 12
        // qualify, 2 and 3 do not.
        return PlayerPreferences.LastMatchRank == 1 && wins != PlayerPreferences.NumberWinLastSeenRating && (wins == 1 || wins % WinsBetweenPrompts == 0);
    }

    /// <summary>
    /// Falls back to the usual value unless the group is a plain whole number: "-5" is read, but
    /// "1,000" or a group's name is not.
    /// </summary>
    private int Read(string key, int usual) => int.TryParse(Tests.GetAbTestGroupByKey(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : usual;

    [AnalyticsEvent("ShowRatingPopupQuestion")] private sealed record ShowRatingPopupQuestion;
    [AnalyticsEvent("ShowRatingPopup")] private sealed record ShowRatingPopup;
    [AnalyticsEvent("RatingPopUp_Show")] private sealed record RatingPopUpShow(string Location, string Condition, string InteractionId);
}
