/*
 * Checks the player's stored settings: defaults, keys, text formats, expiry and size limits. The
 * tests write through PlayerPreferences and read back either through it or straight from the
 * PreferenceStore, which pins the stored form. Time passes only when a test moves the clock that
 * it shares with its runtime.
 */
using Game.Account.Friends;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Game.Testing;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Platform.Tests.Preferences;

public sealed class PlayerPreferencesTests : RuntimeTest
{
    private readonly MovableClock _clock;

    public PlayerPreferencesTests() : this(new MovableClock())
    {
    }

    /// <summary>
    /// The base class and the field must hold the same clock, or moving it would not reach the
    /// runtime. The public constructor makes one and hands it over here.
    /// </summary>
    private PlayerPreferencesTests(MovableClock clock) : base(clock) => _clock = clock;

    [Fact]
    public void A_new_player_has_the_right_defaults()
    {
        Assert.True(PlayerPreferences.SoundFxOn && PlayerPreferences.SoundMusicOn && PlayerPreferences.ShouldRemindSubscriptionOnHold && PlayerPreferences.ShouldShowGroupOneEconomyPopup);
        // CheckHasSeenLeaderBoards answers true for a new player and turns false after
        // SetHasSeenLeaderBoards.
        Assert.True(PlayerPreferences.FirstTimeOpeningCollections && PlayerPreferences.CheckHasSeenLeaderBoards() && PlayerPreferences.CheckNewLeagueUnlocked(3));
        Assert.Equal(("auto", "cn", "TEST", 1), (PlayerPreferences.Region, PlayerPreferences.AutoRegion, PlayerPreferences.CustomSDKChannel, PlayerPreferences.SupportChannelId));
        Assert.Equal((-1, "draw"), (PlayerPreferences.GetLastSeenGameModeSlotInstance("a"), PlayerPreferences.GetABTestGroup("draw")));
        Assert.Null(PlayerPreferences.GetPlayerSpecialCurrencies());
    }

    [Fact]
    public void Facts_lie_under_their_keys()
    {
        // Stored the other way round: false here becomes 1 under CollectionsPopupViewed.
        PlayerPreferences.FirstTimeOpeningCollections = false;
        PlayerPreferences.SetHasSeenLeaderBoards();
        PlayerPreferences.UnlockPrestigeTitle("cat", PrestigeTitle.GrandMaster3);
        PlayerPreferences.SetMaxTrophies(800);
        // A lower number does not replace the maximum, so 800 stays.
        PlayerPreferences.SetMaxTrophies(500);
        PlayerPreferences.DisableAllReminders();
        PlayerPreferences.SoundFxOn = false;
        // The fallback -1 tells a missing key from a stored 0, which the last two keys hold.
        int[] stored = [.. new[] { "CollectionsPopupViewed", "HasSeenLeaderBoards", "PrestigeTitleUnlocked_cat_GrandMaster3", "MaxTrophies", "CanShowReminder_None", "soundFxOnPref" }.Select(static key => Runtime.Current.Get<PreferenceStore>().GetInt(key, -1))];
        Assert.Equal([1, 1, 1, 800, 0, 0], stored);
        Assert.False(PlayerPreferences.FirstTimeOpeningCollections || PlayerPreferences.CheckHasSeenLeaderBoards());
    }

    [Fact]
    public void Values_run_out_after_their_last_second()
    {
        PlayerPreferences.ShouldIgnoreSafeDisconnectEvent = true;
        _clock.Pass(10);
        // The value lives ten seconds and still holds at exactly ten; at eleven it is gone, and
        // reading it has also removed both its key and the -ttl key.
        Assert.True(PlayerPreferences.ShouldIgnoreSafeDisconnectEvent);
        _clock.Pass(1);
        Assert.False(PlayerPreferences.ShouldIgnoreSafeDisconnectEvent);
        Assert.False(Runtime.Current.Get<PreferenceStore>().Has("ShouldIgnoreSafeDisconnectEvent") || Runtime.Current.Get<PreferenceStore>().Has("ShouldIgnoreSafeDisconnectEvent-ttl"));
        PlayerPreferences.ShouldIgnoreSafeDisconnectEvent = true;
        PlayerPreferences.ShouldIgnoreSafeDisconnectEvent = false;
        Assert.False(PlayerPreferences.ShouldIgnoreSafeDisconnectEvent);

        // The device's clock was 400 days ahead, and is corrected.
        PlayerPreferences.ShouldIgnoreSafeDisconnectEvent = true;
        // The expiry now lies more than 400 days ahead. Such a value counts as run out, as it
        // would otherwise last until the clock caught up.
        _clock.UtcNow -= TimeSpan.FromDays(400);
        Assert.False(PlayerPreferences.ShouldIgnoreSafeDisconnectEvent);
    }

    [Fact]
    public void A_reminder_waits_a_day_and_a_match()
    {
        const ConditionalTutorialType chest = ConditionalTutorialType.PendingChestOpen;
        Assert.True(PlayerPreferences.GetCanShowReminder(chest));
        PlayerPreferences.SetReminderAppeared(chest);
        // With the match played, only the day is lacking, so the chest reminder stays hidden while
        // that of another type may show.
        PlayerPreferences.NumberOfMatchesPlayed++;
        Assert.False(PlayerPreferences.GetCanShowReminder(chest));
        Assert.True(PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.FirstItem));
        _clock.Pass(86_401);
        Assert.True(PlayerPreferences.GetCanShowReminder(chest));
        // Once a reminder has appeared in this session, neither the day nor the match helps.
        Runtime.Current.Get<PlayerPreferencesVolatile>().ReminderAppearedInThisSession = true;
        Assert.False(PlayerPreferences.GetCanShowReminder(chest));
    }

    [Fact]
    public void Offers_are_counted_by_the_day()
    {
        PlayerPreferences.IncrementOfferPopupsSeenToday();
        PlayerPreferences.IncrementOfferPopupsSeenToday();
        PlayerPreferences.SetContextualOfferAppeared("chest");
        // Running Setup again on the same day must not reset the counts.
        PlayerPreferences.Setup();
        Assert.Equal((2, true, false), (PlayerPreferences.GetOfferPopupsSeenToday(), PlayerPreferences.CheckContextualOfferAppearedToday("chest"), PlayerPreferences.CheckContextualOfferAppearedToday("gem")));
        _clock.Pass(86_400);
        Assert.Equal((0, false), (PlayerPreferences.GetOfferPopupsSeenToday(), PlayerPreferences.CheckContextualOfferAppearedToday("chest")));
        // A text of the wrong form, with three parts, reads as no popups seen instead of failing.
        Runtime.Current.Get<PreferenceStore>().SetString("DailyOfferPopupsSeen", "1:2:3");
        Assert.Equal(0, PlayerPreferences.GetOfferPopupsSeenToday());
    }

    [Fact]
    public void The_first_possible_friend_makes_room_for_the_last()
    {
        // The list holds 20, so the 21st entry, p20, pushes out p0 and leaves p1 in front.
        for (var i = 0; i < 21; i++)
            PlayerPreferences.AddRecommendedFriendToList($"p{i}", RecommendedPlayerSource.DuoMatch, i);

        // p5 is already listed: its entry is updated and the count stays 20, so nobody is pushed
        // out.
        PlayerPreferences.AddRecommendedFriendToList("p5", RecommendedPlayerSource.QuadMatch, 99);
        var players = PlayerPreferences.GetRecommendedFriendsList().RecommendedPlayers;
        Assert.Equal((20, "p1", 99), (players.Count, players.GetAt(0).Key, players["p5"].IncludedAt));
        Assert.StartsWith("""{"RecommendedPlayers":{"p1":{"PlayerId":"p1","Source":1,"IncludedAt":1}""", Runtime.Current.Get<PreferenceStore>().GetString("RecommendedFriendsList"));

        // Broken JSON gives an empty list and one logged error, not an exception.
        Runtime.Current.Get<PreferenceStore>().SetString("RecommendedFriendsList", "{\"RecommendedPlayers\": [");
        Assert.Empty(PlayerPreferences.GetRecommendedFriendsList().RecommendedPlayers);
        Assert.StartsWith("Error to get list from PlayerPrefs for key $RecommendedFriendsList.\n", Assert.Single(Logged).Text);
    }

    [Fact]
    public void Currencies_may_run_out_after_2038()
    {
        // Beyond int.MaxValue (2,147,483,647), so the seconds must be stored and parsed as a wider
        // type.
        var expiry = new Timestamp { Seconds = 4_000_000_000 };
        PlayerPreferences.SetPlayerSpecialCurrencies([new SeasonalCurrency { Name = "shell", Amount = 5, ExpireDate = expiry }]);
        Assert.Equal("shell:5:4000000000", Runtime.Current.Get<PreferenceStore>().GetString("PlayerSpecialCurrencies"));
        Assert.Equal(expiry, Assert.Single(PlayerPreferences.GetPlayerSpecialCurrencies()!).ExpireDate);
    }

    [Fact]
    public void A_silenced_player_is_heard_again_after_five_minutes()
    {
        var start = new DateTimeOffset(_clock.UtcNow).ToUnixTimeSeconds();
        PlayerPreferences.AddSilencedPlayerToList(new SilencedPlayer("p", start));
        _clock.Pass(299);
        // Silencing the same player again does not extend the time: 300 seconds after the first
        // start it is over, though the second start was one second ago.
        PlayerPreferences.AddSilencedPlayerToList(new SilencedPlayer("p", start + 299));
        Assert.True(PlayerPreferences.GetSilencedPlayersList().SilencedPlayers["p"].IsStillSilenced());
        _clock.Pass(1);
        Assert.False(PlayerPreferences.GetSilencedPlayersList().SilencedPlayers["p"].IsStillSilenced());
        // The name is not in the list, yet this call also drops the entry of p, which has run out.
        PlayerPreferences.RemoveSilencedPlayerFromList("other");
        Assert.Empty(PlayerPreferences.GetSilencedPlayersList().SilencedPlayers);
    }
}
