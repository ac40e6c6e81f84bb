using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Rating;
using Game.Screens.Settings;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Rating;

public sealed class RatingTests : ScreenTest
{
    private readonly RatingController _rating;

    public RatingTests()
    {
        Runtime.Get<SceneWireframe>().SetToastViewFactory(Runtime.Get<AssetDatabase>().Load<ToastViewFactory>()!);
        Open<SettingsViewController>();
        Set("disable_rating_popup_v2", "false");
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
        PlayerPreferences.LastTimeAskedForRating = "";
        Assert.False(_rating.CheckForRating("Home"));
    }

    [Fact]
    public void Nobody_is_asked_again_for_a_month()
    {
        Session.ReachedNewLeague = true;
        Assert.True(_rating.CheckForRating("Home"));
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
        Set("min_chars_to_show_rating_popup", "2");
        Session.WonNewChar = true;
        Assert.False(_rating.ShouldPresentRating());
        Session.WonNewSkin = true;
        Assert.True(_rating.ShouldPresentRating());
    }

    [Fact]
    public void Players_can_answer_with_stars()
    {
        Session.WonNewSkin = true;
        _rating.CheckForRating("Home");
        Wait(1);
        Assert.False(CanTap("submit"));
        Tap("star");
        Tap("submit");
        On<SettingsViewController>();
        See("Thank you!");
    }

    private void Set(string key, string group)
    {
        Account.AbTests.Data.Groups[key] = group;
        Account.AbTests.Touch();
    }
}
