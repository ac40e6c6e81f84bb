/*
 * Checks that choices in the settings screen take effect at once, are kept, and reach the server
 * where they must. The class stands in for the app delegate and the analytics logger, which lets
 * it count restarts and list event names. Tests for deletion and moving use a queue of server
 * answers, a failure first and then a success, to show that a failed attempt changes nothing and
 * can be repeated.
 */
using Engine.Rendering;
using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Settings;
using Game.Screens.Startup;
using Game.Screens.Widgets;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Tests.Settings;

public sealed class SettingsTests : ScreenTest, IAppDelegate, IAnalyticsLogger
{
    private const string Erase = "metagame.accountHandler.erasePlayerAccount";

    private readonly List<string> _events = [];
    private int _restarts;

    public SettingsTests()
    {
        // The quality manager is set up before a test opens the settings, since the tests read the
        // render settings and frame cap that result from a choice.
        Runtime.Get<QualityManager>().Setup();
        Runtime.Set<IAppDelegate>(this);
        Runtime.Get<GameAnalytics>().AddLogger(this);
    }

    void IAppDelegate.RestartGame() => _restarts++;
    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) => _events.Add(eventId);

    [Fact]
    public void What_is_set_holds_at_once_and_stays()
    {
        Open<SettingsViewController>();
        // Opening the screen reports the screen and then the tab it starts on, in this order.
        // Startup events are filtered out by their prefix.
        Assert.Equal(["ShowSettingsScreen", "ShowSettingsAccountTab"], _events.Where(static name => name.StartsWith("ShowSettings", StringComparison.Ordinal)));

        Tap("Game");
        Assert.Equal("ShowSettingsVisualTab", _events[^1]);
        Tap("sounds");
        Tap("music");
        Tap("Simple");
        Assert.Equal((false, false), (PlayerPreferences.SoundFxOn, PlayerPreferences.SoundMusicOn));
        Assert.Equal((GraphicsQuality.Low, 30), (Runtime.Get<RenderSystem>().Settings.Quality, Runtime.Time.FrameCap));

        // The frame rate is chosen before the quality on purpose: "Simple" came with a cap of 30,
        // but "Best" must leave the player's own 60 alone.
        Tap("60");
        Tap("Best");
        Assert.Equal((60, 60), (PlayerPreferences.MaxFps, Runtime.Time.FrameCap));

        // The settings are saved.
        GoBack();
        var settings = Open<SettingsViewController>();
        Assert.Equal((false, false, QualityLevel.High, FrameRate.Sixty), (settings.HasSounds, settings.HasMusic, settings.Qualities.Selected, settings.FrameRates.Selected));
    }

    [Fact]
    public void Players_of_a_slow_machine_see_its_quality_and_can_choose_the_best_one()
    {
        var settings = Runtime.Get<RenderSystem>().Settings;
        // A machine that manages just low quality shows Low until the player chooses. Choosing
        // "Best" then still gives High, so the measured value is a default and no limit.
        settings.BestInTime = GraphicsQuality.Low;
        Assert.Equal(QualityLevel.Low, Open<SettingsViewController>().Qualities.Selected);
        Tap("Game");
        Tap("Best");
        Assert.Equal(GraphicsQuality.High, settings.Quality);
    }

    [Fact]
    public void The_makers_try_frame_rates_only_with_players_who_have_chosen_none()
    {
        var settings = Runtime.Get<GameSettings>();
        settings.TryFrameRate(FrameRate.Thirty);
        // The trial changes the cap to 30 but leaves the setting on Automatic, so it does not
        // count as a choice of the player. That is why the second trial, after 120 was chosen, has
        // no effect.
        Assert.Equal((30, FrameRate.Automatic), (Runtime.Time.FrameCap, settings.FrameRate));

        settings.FrameRate = FrameRate.HundredTwenty;
        settings.TryFrameRate(FrameRate.Thirty);
        Assert.Equal(120, Runtime.Time.FrameCap);
    }

    [Fact]
    public void Everything_that_is_open_speaks_the_new_language()
    {
        Open<SettingsViewController>();
        Tap("Game");
        Tap("language");
        Tap("Deutsch");
        // German is not ready, so the list stays open with a notice. Chinese closes it and the
        // settings beneath change their texts without a restart.
        On<ChangeLanguageViewController>();
        See("Coming soon!");

        Tap("简体中文");
        On<SettingsViewController>();
        See("设置", "音效", "简体中文");
        Assert.Equal("zh-CN", PlayerPreferences.Language);
        Assert.Equal(0, _restarts);
    }

    [Fact]
    public void An_account_is_deleted_only_after_some_thought_and_for_good()
    {
        var player = new Player("somewhere");
        player.Save("token", "id");
        Runtime.Set(player);
        (PlayerPreferences.MaxFps, PlayerPreferences.LastMatchRank) = (30, 2);
        // The first request fails and the second succeeds, as each call takes one entry. A third
        // request would throw on the empty queue.
        var answers = new Queue<string>([QuenzaCodes.Internal, QuenzaCodes.Ok]);
        Open<SettingsViewController>();
        Answer(Erase, _ => answers.Dequeue() is QuenzaCodes.Ok ? new DefaultAnswer() : throw new RequestException(QuenzaCodes.Internal));

        Tap("delete");
        Assert.False(CanTap("confirm"));
        // The confirm button stays locked at first, to give the player time to think.
        Wait(5);
        Tap("confirm");
        See("That didn't work. Please try again.");
        // After the refusal, the token and the last rank are still there and nothing restarted.
        // Local data may go only when the server has erased the account.
        Assert.Equal(("token", 2, 0), (player.AccessToken, PlayerPreferences.LastMatchRank, _restarts));

        Tap("confirm");
        // The frame rate of 30 survives, because it belongs to the device and not to the erased
        // account.
        Assert.Equal(("", 0, 30, 1), (player.AccessToken, PlayerPreferences.LastMatchRank, PlayerPreferences.MaxFps, _restarts));
    }

    /// <summary>Before the second match, requests for these things would reach nobody.</summary>
    [Theory]
    [InlineData(Player.OnlyHere, false)]
    [InlineData("token", true)]
    public void Only_players_whom_a_server_knows_find_what_concerns_their_account(string token, bool hasAccount)
    {
        var player = new Player("somewhere");
        player.Save(token, "id");
        Runtime.Set(player);
        Open<SettingsViewController>();
        Assert.All(["rename", "support", "delete"], button => Assert.Equal(hasAccount, Shows(button)));
        Assert.True(CanTap("exit"));
    }

    [Fact]
    public void Whoever_travels_can_play_for_another_country_once_a_day()
    {
        var answers = new Queue<string>([QuenzaCodes.PreconditionFailed, QuenzaCodes.Ok]);
        Runtime.Set<IDeviceInfoRetriever>(new Abroad());
        Runtime.SetFocused(true);
        Open<SettingsViewController>();
        Answer("metagame.playerHandler.updateLocale", _ => answers.Dequeue() is QuenzaCodes.Ok ? new DefaultAnswer() : throw new RequestException(QuenzaCodes.PreconditionFailed));

        Tap("country");
        Tap("Japan");
        Tap("Change");
        On<SettingsViewController>();
        See("You've just moved. Try again tomorrow!");

        Tap("country");
        Tap("Japan");
        // Going back from the question returns to the list of countries, so Japan can be tapped
        // again without opening the list anew.
        GoBack();
        Tap("Japan");
        Tap("Change");
        Assert.Equal("JP", Account.Player.Data.Locale);
        Assert.False(Shows("country"));

        // Servers store "XX" for players whose country is unknown.
        Account.Player.Data.Locale = "XX";
        Account.Player.Touch();
        Wait(0.1);
        Tap("country");
        See("Japan");
    }

    /// <summary>
    /// A device whose region is Japan, which is what makes the settings offer a move there. The
    /// other values are fillers that these steps do not depend on.
    /// </summary>
    private sealed class Abroad : IDeviceInfoRetriever
    {
        public string RegionCode => "JP";
        public string LanguageCode => "en";
        public string TimeZone => "";
        public string DeviceModel => "";
        public string SystemVersion => "";
        public int SystemSdkInt => 0;
    }
}
