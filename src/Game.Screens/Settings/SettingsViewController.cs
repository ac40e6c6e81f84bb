/*
 * Binds the settings popup to the player, the inventory and the device's settings, mostly through
 * properties that are worked out when read, and passes nearly every button on to another popup or
 * service. The constructor copies the present quality and frame rate into their tab bars and then
 * listens to them, so that a chosen tab is written to GameSettings, which applies and saves it.
 * The sound and music switches go straight to the same object. Analytics get one event when the
 * popup is presented and one for its tab, then another at each change of tab.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Metagame.AbTests;
using Game.Metagame.Characters;
using Game.Metagame.Players;
using Game.Platform.Device;
using Game.Platform.Dialogs;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Startup;
using Game.Screens.Support;
using Game.Screens.Widgets;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Settings;

/// <summary>The tabs of the settings.</summary>
public enum SettingsTabs
{
    Account = 0,
    Visual = 1,
}

/// <summary>The settings of the game and the account. Changes apply at once, without a button to confirm them.</summary>
[Screen]
public sealed partial class SettingsViewController : PopupController<SettingsView>
{
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial GameSettings Settings { get; }
    /// <summary>
    /// May be null, in which case LogOut switches the account without restarting the game.
    /// </summary>
    [Dependency] private partial IAppDelegate? App { get; }
    [Dependency] private partial MetagameInventoryCache Inventory { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial MetagameRemoteAbTestCache Tests { get; }
    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private partial LegalPages LegalPages { get; }
    [Dependency] private partial SettingsLinks Links { get; }
    [Dependency] private partial SupportDesk Desk { get; }
    /// <summary>
    /// May be null. HasAccount is then true, because only credentials with IsBeginner set turn it
    /// off.
    /// </summary>
    [Dependency] private partial Player? Credentials { get; }

    public SettingsViewController()
    {
        (Qualities.Selected, FrameRates.Selected) = (Settings.Quality, Settings.FrameRate);
        // The handlers are added after the tab bars have taken over the present values. The other
        // way round, merely opening the popup could count as a choice by the player, since the
        // setters in GameSettings save what they get.
        Qualities.TabChanged += quality => Settings.Quality = quality;
        // Automatic is saved as 0, which leaves the cap to an A/B test or else to the graphics
        // quality. A new quality can therefore change the frame rate too, while a choice of Sixty
        // stays at 60 whatever the quality.
        FrameRates.TabChanged += rate => Settings.FrameRate = rate;
        Tabs.TabChanged += Report;
    }

    [Bind] public TabBar<SettingsTabs> Tabs { get; } = new(new(SettingsTabs.Account, "settings_account", "profile"), new(SettingsTabs.Visual, "settings_game", "settings"));
    [Bind] public bool IsAccount => Tabs.Selected == SettingsTabs.Account;

    [Bind] public string PlayerName => Player.Name;

    /// <summary>Whether a server knows the player. Before the second match, nobody could look for the id, redeem a code or answer a letter.</summary>
    [Bind] public bool HasAccount => Credentials is not { IsBeginner: true };

    [Bind] public string ShortId => HasAccount ? Player.ShortId : "";

    /// <summary>The player's selected animal with its skin.</summary>
    [Bind] public Sprite? Portrait => Pictures.Find(new Reward { Category = RewardCategory.Skin, Type = Inventory.SelectedCharId, Amount = Inventory.GetSelectedCharacter()?.ActiveSkin ?? 0 });

    [Bind] public bool CanRename => Player.IsChangeNameAvailable;
    [Bind] public int RenamePrice => Player.ChangeNamePrice;
    /// <summary>
    /// At most one of RenamesForGems and RenamesForFree is true: a price of 1 or more means gems,
    /// and 0 means free. While CanRename is false, both are false whatever the price.
    /// </summary>
    [Bind] public bool RenamesForGems => CanRename && RenamePrice > 0;
    [Bind] public bool RenamesForFree => CanRename && RenamePrice < 1;
    /// <summary>
    /// Stays at zero once the wait is over: a remaining time of -5 seconds gives 0, not a negative
    /// countdown.
    /// </summary>
    [Bind] public TimeSpan RenamesIn => TimeSpan.FromSeconds(Math.Max(0, Player.GetRemainingTimeToChangeName()));
    /// <summary>
    /// Also one side of the comparison in CanChangeCountry. With "CN" here and a device region of
    /// "US", the player can switch, provided that the lookup for "US" finds more than the default
    /// flag; "cn" and "CN" count as the same country.
    /// </summary>
    [Bind] public FlagData Country => FlagConfigObject.GetFlagDataByLocale(Player.Locale);

    /// <summary>Whether the device's region is not the player's country, so that the player can switch to it.</summary>
    [Bind] public bool CanChangeCountry => !string.Equals(Country.CountryCode, Region.Id, StringComparison.OrdinalIgnoreCase) && FlagConfigObject.GetFlagDataByLocale(Region.Id) != FlagConfigObject.DefaultFlag;

    [Bind] public bool CanRedeemCodes => Tests.IsRedeemCodeEnabled;
    /// <summary>
    /// Neither CanChangeCountry nor CanRedeemCodes looks at HasAccount, so beginners are ruled out
    /// here. For others, one of the two is enough.
    /// </summary>
    [Bind] public bool HasMore => HasAccount && (CanChangeCountry || CanRedeemCodes);

    [Bind] public bool HasSupport => HasAccount && Desk.HasCustomerSupport;

    /// <summary>Whether the player can switch accounts. Guests cannot, since they are always logged in as the same player.</summary>
    [Bind] public bool CanSwitchAccount => Publisher.HasAccounts;

    /// <summary>
    /// The other two legal links have a text inside the game to fall back on when they are empty.
    /// This one has none, so OpenChinaPolicy needs this to be true.
    /// </summary>
    [Bind] public bool HasChinaPolicy => Links.ChinaPolicy.Length > 0;

    /// <summary>
    /// Holds no copy of its own: the setter of GameSettings saves the value, mutes or unmutes
    /// effects and voices together, and then raises the change.
    /// </summary>
    [Bind]
    public bool HasSounds
    {
        get => Settings.HasSounds;
        set => Settings.HasSounds = value;
    }

    [Bind]
    public bool HasMusic
    {
        get => Settings.HasMusic;
        set => Settings.HasMusic = value;
    }

    [Bind] public TabBar<QualityLevel> Qualities { get; } = new(new(QualityLevel.Low, "quality_low"), new(QualityLevel.Medium, "quality_medium"), new(QualityLevel.High, "quality_high"));

    /// <summary>
    /// The numbers behind these values matter, as GameSettings saves them as integers and uses
    /// those above 0 directly as the frame cap. A new choice needs its real frames per second as
    /// its value.
    /// </summary>
    [Bind]
    public TabBar<FrameRate> FrameRates { get; } = new(
        new(FrameRate.Automatic, "frame_rate_automatic"), new(FrameRate.Thirty, "frame_rate_30"), new(FrameRate.Sixty, "frame_rate_60"), new(FrameRate.HundredTwenty, "frame_rate_120"));

    [Bind] public string Language => LocalizationPreferences.GetLanguageName(LocalizationManager.SelectedLanguage);
    [Bind] public Sprite? LanguageFlag => FlagConfigObject.GetFlagDataByLanguage(LocalizationManager.SelectedLanguage).Sprite;
    [Bind] public string Version => $"v{BuildInfo.AppVersion} ({BuildInfo.BuildNumber})";

    protected override void Present()
    {
        base.Present();
        Analytics.Send(new ShowSettingsScreen());
        // The tab that is open at the start has not been changed to, so it is reported here, after
        // the event for the screen itself.
        Report(Tabs.Selected);
    }

    [Handler] private void ShowProfile() => Present<PlayerProfileViewController>(Player.PublicId).Forget();

    [Handler] private void Rename() => Present<NameRequestViewController>(new NameRequest()).Forget();
    [Handler] private void ChangeCountry() => Present<ChangeLocalePopupViewController>().Forget();
    [Handler] private void RedeemCode() => Present<RedeemCodePopupViewController>().Forget();
    [Handler] private void ChangeLanguage() => Present<ChangeLanguageViewController>().Forget();
    [Handler] private void AskSupport() => Desk.SupportAction("Settings", showDebtInfo: false);
    [Handler] private void DeleteAccount() => Present<DeleteAccountPopupViewController>().Forget();
    [Handler] private void OpenPrivacyPolicy() => LegalPages.ReadPrivacyPolicy();
    [Handler] private void OpenTermsOfService() => LegalPages.ReadTermsOfService();
    [Handler] private void OpenChinaPolicy() => NativePopups.ShowPage(Links.ChinaPolicy);
    [Handler] private void Exit() => Runtime.Current.Quit();
    [Handler] private void SwitchAccount() => LogOut().Forget();

    /// <summary>
    /// The restart waits until the publisher has finished the switch, so that the game does not
    /// start again in the middle of it. If the switch throws, the restart is not reached and the
    /// present session goes on.
    /// </summary>
    private async Task LogOut()
    {
        await Publisher.SwitchAccount();
        App?.RestartGame();
    }

    /// <summary>
    /// Every tab other than Account is reported as the visual one, so a third tab would need an
    /// event and a case of its own.
    /// </summary>
    private void Report(SettingsTabs tab) => Analytics.Send(tab == SettingsTabs.Account ? new ShowSettingsAccountTab() : new ShowSettingsVisualTab());

    /// <summary>
    /// Fills the account with values for the bound properties to show. The lion is earned before it
    /// is selected, so that Portrait refers to an animal the player owns.
    /// </summary>
    [Sample]
    private static void Sample(PlayerAccount account)
    {
        Runtime.Current.Get<CorvixClient>().Init().Forget();
        account.Player.Data.Id = "4f1c09ab-77d0-4c7e-9a51-d04f0a51e2c3";
        account.Player.Data.Name = "勇敢的小狮子";
        account.Player.Data.Locale = "CN";
        account.Player.Data.ChangeNameCount = 1;
        CharacterRules.Earn(account, "lion", 1);
        CharacterRules.Select(account, "lion");
        account.Wallet.EarnGems(350);
    }

    [AnalyticsEvent("ShowSettingsScreen")] private sealed record ShowSettingsScreen;
    [AnalyticsEvent("ShowSettingsAccountTab")] private sealed record ShowSettingsAccountTab;
    [AnalyticsEvent("ShowSettingsVisualTab")] private sealed record ShowSettingsVisualTab;
}
