/*
 * Checks when the game asks for a rating and what happens to the stars that are given. The
 * constructor opens the settings, turns the popup on and keeps the controller. Tests then set a
 * reason in the preferences or in the session and call ShouldPresentRating, which only tells, or
 * CheckForRating, which also counts as having asked.
 */
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Rating;
using Game.Screens.Settings;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Rating;

public sealed class RatingTests : ScreenTest
{
    private readonly RatingController _rating;

    public RatingTests()
    {
        Open<SettingsViewController>();
        Set("disable_rating_popup_v2", "false");
        // This is not a number. The test of the month shows that 30 days lie between two questions
        // even so.
        Set("rating_period_in_minutes", "x");
        _rating = Runtime.Get<RatingController>();
        PlayerPreferences.LastMatchRank = 1;
    }

    private PlayerPreferencesVolatile Session => Runtime.Get<PlayerPreferencesVolatile>();

    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    [InlineData(4, true)]
    [InlineData(5, false)]
    [InlineData(12, true)]
    public void Some_victories_are_a_reason_to_ask_but_only_once(int wins, bool asks)
    {
        PlayerPreferences.RatingPopupWinsCount = wins;
        Assert.Equal(asks, _rating.CheckForRating("Home"));
        // Clearing the time of the last question lifts the month's pause, so the second refusal
        // must come from the number of wins having been used up.
        PlayerPreferences.LastTimeAskedForRating = "";
        Assert.False(_rating.CheckForRating("Home"));
    }

    [Fact]
    public void Nobody_is_asked_again_for_a_month()
    {
        Session.ReachedNewLeague = true;
        Assert.True(_rating.CheckForRating("Home"));
        // The reason is set again after the question, so that only the time decides. The two waits
        // add up to exactly 30 days, or 2,592,000 seconds, with the first ending 60 seconds short.
        Session.ReachedNewLeague = true;
        Wait(30 * 24 * 3600 - 60);
        Assert.False(_rating.ShouldPresentRating());
        Wait(60);
        Assert.True(_rating.ShouldPresentRating());

        Set("disable_rating_popup_v2", "true");
        Assert.False(_rating.ShouldPresentRating());
    }

    [Fact]
    public void New_animals_count_for_players_who_have_some()
    {
        // A new animal alone is no reason for this player while two are demanded. A new skin is a
        // reason regardless of that number.
        Set("min_chars_to_show_rating_popup", "2");
        Session.WonNewChar = true;
        Assert.False(_rating.ShouldPresentRating());
        Session.WonNewSkin = true;
        Assert.True(_rating.ShouldPresentRating());
    }

    [Fact]
    public void Who_gives_few_stars_can_say_why()
    {
        Session.WonNewSkin = true;
        _rating.CheckForRating("Home");
        Wait(1);
        SupportTicket? ticket = null;
        Answer("metagame.supportTicketHandler.createTicket", args =>
        {
            ticket = (SupportTicket)args;
            return new DefaultAnswer();
        });
        Assert.False(CanTap("submit"));
        Tap("star");
        // With few stars the first submit does not close the popup but makes room for the
        // feedback, and the second one sends the ticket.
        Tap("submit");
        On<RatingViewController>();
        Write("feedback", "More otters!");
        Tap("submit");
        On<SettingsViewController>();
        See("Thank you!");
        // Sorting makes the order of the ticket's fields irrelevant. In ordinal order "M" comes
        // before "g", so the reversed list begins with "gp_feedback".
        Assert.Equal(["gp_feedback", "More otters!"], ticket!.Fields.Values.Where(static value => value.Length > 0).Order(StringComparer.Ordinal).Reverse());
    }

    private void Set(string key, string group)
    {
        // Writes into the group table directly, so Touch has to follow to announce the change.
        Account.AbTests.Data.Groups[key] = group;
        Account.AbTests.Touch();
    }
}
