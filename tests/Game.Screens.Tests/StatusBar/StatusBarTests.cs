using System.Reflection;
using Game.Account.Tutorials;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Game.Screens.Rating;
using Game.Screens.Settings;
using Game.Screens.Shop;
using Game.Screens.Startup;
using Game.Screens.StatusBar;
using Protos;

namespace Game.Screens.Tests.StatusBar;

public sealed class StatusBarTests : ScreenTest
{
    /// <summary>
    /// Passes type names rather than types; the test turns each name back into a type through the
    /// same assembly.
    /// </summary>
    public static TheoryData<string> ScreensWithWallet => [.. typeof(SampleScreens).Assembly.GetTypes().Where(HasWallet).Select(static type => type.FullName!)];

    [Fact]
    public void Nobody_is_asked_for_stars_before_he_has_been_shown_around()
    {
        Open<MainMenuController>(Account);
        (PlayerPreferences.LastMatchRank, PlayerPreferences.RatingPopupWinsCount) = (1, 1);
        Account.AbTests.Data.Groups["disable_rating_popup_v2"] = "false";
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        Account.Player.Touch();
        Wait(0.1);
        // Opening the inbox and going back makes the main menu appear again, which is the moment a
        // rating popup could come. The first time the trophy road reminder is still enabled, so
        // the menu has to stay.
        Tap("inbox");
        GoBack();
        On<MainMenuController>();

        // With this reminder disabled, the same way back now has to end at the rating popup.
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
        Tap("inbox");
        GoBack();
        On<RatingViewController>();
    }

    [Fact]
    public void Home_leads_to_settings_and_mail_unless_the_team_counts_on_the_player()
    {
        Open<MainMenuController>(Account);
        // The inbox button is missing until the tutorial is complete.
        Assert.False(Shows("inbox"));
        Account.Player.Data.Id = "ann";
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        Account.Player.Touch();
        Wait(0.1);
        Tap("inbox");
        On<InboxViewController>();
        GoBack();
        Tap("settings");
        On<SettingsViewController>();
        GoBack();
        // The member "ann" has the id given to the player above, so it is the player who is ready,
        // and settings must stay closed.
        Account.Get<Team>().Replace(new Team { Id = "k7", Members = { new TeamMember { Id = "ann", Status = TeamMemberStatus.Ready }, new TeamMember { Id = "bo" } } });
        Tap("settings");
        On<MainMenuController>();
        See("You're ready: cancel that first");
    }

    [Theory]
    [MemberData(nameof(ScreensWithWallet))]
    public void The_wallet_leads_to_the_shop_and_the_back_key_to_where_the_player_was(string name)
    {
        var screen = SampleScreens.Open(typeof(SampleScreens).Assembly.GetType(name)!);
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.Complete;
        Wait(1);
        Tap("gold");
        On<ShopViewController>();
        GoBack();
        // Same compares references: going back has to show the very screen that was left, not a
        // new one of its type.
        Assert.Same(screen, Top);
    }

    [Fact]
    public void Content_that_still_comes_can_be_followed_and_then_put_to_use()
    {
        var (downloads, app) = (new Downloads(), new App());
        Runtime.Set<IAssetSystem>(downloads);
        Runtime.Set<IAppDelegate>(app);
        var stats = downloads.Stats;
        // Starts without any download, so that the button is first seen to be absent and then to
        // appear while the menu is open.
        downloads.Stats = default;
        Open<MainMenuController>(Account);
        Assert.False(Shows("downloads"));
        downloads.Stats = stats;
        Wait(2);
        // 2 << 20 of 4 << 20 bytes are there, which is 50 percent.
        Assert.Contains(Texts, static text => text.StartsWith("50", StringComparison.Ordinal));
        // All bytes have arrived, so a tap now offers the restart. In the next test the figures
        // fall back to their default instead, and the button has to go.
        downloads.Stats = new DownloadStats(false, 4 << 20, 4 << 20);
        Wait(3);
        Tap("downloads");
        Tap("Restart");
        Assert.True(app.HasRestarted);
    }

    [Fact]
    public void Content_that_does_not_come_after_all_is_no_reason_to_restart()
    {
        var downloads = new Downloads();
        Runtime.Set<IAssetSystem>(downloads);
        Open<MainMenuController>(Account);
        Assert.True(Shows("downloads"));
        downloads.Stats = default;
        Wait(3);
        Assert.False(Shows("downloads"));
    }

    /// <summary>
    /// A screen without a ShowsWallet attribute counts as well, because null does not match the
    /// pattern; only an explicit None rules it out. The shop is left out since the test expects
    /// gold to lead there from another screen.
    /// </summary>
    private static bool HasWallet(Type screen) =>
        screen.IsDefined(typeof(MenuScreenAttribute)) && screen.GetCustomAttribute<ShowsWalletAttribute>() is not { Panels: WalletPanels.None } && screen != typeof(ShopViewController);

    private sealed class Downloads : IAssetSystem
    {
        private readonly Observable<DownloadStats> _stats = new(new(true, 2 << 20, 4 << 20));

        /// <summary>
        /// Setting the value goes through the observable, so whoever watches it learns of the
        /// change.
        /// </summary>
        public DownloadStats Stats { get => _stats.Value; set => _stats.Value = value; }
        public DownloadStats GetGlobalDownloadStats() => Stats;
    }

    private sealed class App : IAppDelegate
    {
        public bool HasRestarted { get; private set; }
        public void RestartGame() => HasRestarted = true;
    }
}
