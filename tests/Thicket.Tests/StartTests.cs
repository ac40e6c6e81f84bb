/*
 * Runs the game from its first moment to the home screen, and through restarts and lost
 * connections, against an AccountHost in the same process. The constructor puts a Road between
 * client and host and begins the start; the tests then let the game run with Until and Wait.
 * Through the Road a test cuts the line, limits the messages, replaces the answers or refuses the
 * server's identity. What should shape the first login is set before the first Until or Wait, and
 * what should shape a reconnection before the Cut.
 */
using System.Runtime.CompilerServices;
using System.Security.Authentication;
using System.Text.Json;
using Backend.Hosting;
using Engine.Ui;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Match.Effects;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Metagame.Shop;
using Game.Metagame.Tutorials;
using Game.Platform.Ads;
using Game.Platform.Clock;
using Game.Platform.Device;
using Game.Platform.Links;
using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;
using Game.Screens;
using Game.Screens.Ads;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Startup;
using Game.Screens.Tests;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;
using Thicket.Play;
using Thicket.Serve;
using Finger = Game.Screens.Tests.Finger;
using Player = Game.Metagame.Players.Player;

namespace Thicket.Tests;

/// <summary>Tests the start of the game with an account server in the same process.</summary>
public sealed class StartTests : HomecomingTest
{
    /// <summary>
    /// Hosts that replace the first one get the same options, so they listen and store their
    /// accounts as it did.
    /// </summary>
    private static readonly RoleOptions Options = RoleOptions.Read(["--port", "7680"], hasHost: false)!;

    private readonly Road _road;
    /// <summary>
    /// Tests may dispose this host and put another in its place. The road reads the field anew for
    /// each connection, so the next dial reaches the new host.
    /// </summary>
    private AccountHost _server;

    public StartTests()
    {
        _server = new AccountHost(Options);
        AccountServices.Use(_server);
        Runtime.Set<IMetagameDialer>(_road = new Road(() => _server));
        // Begin comes last, because the start needs the account services and the dialer that are
        // registered above.
        AppDelegate.Begin();
    }

    public override void Dispose()
    {
        // The game is taken down before its server, the reverse of the constructor's order. A test
        // that replaces the host has to dispose the old one itself, because only the current one
        // is disposed here.
        base.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void A_new_player_comes_home_without_a_network()
    {
        Until(() => IsAtHome);
        Assert.NotEmpty(Runtime.Get<MetagameCacheCollection>().PlayerCache.Name);
        Assert.True(Runtime.Get<Player>().HasServerAccount);
        Assert.Equal(Runtime.Get<Player>().PublicId, PlayerProfile.PlayerId);

        // The player's A/B tests apply from the start.
        Assert.NotNull(ParticleSystemFactory.MainPoolCapacity);
    }

    /// <summary>The remote configuration decides, among other things, whether a new installation can restore its old account.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_game_waits_a_moment_for_what_its_makers_want(bool isThere)
    {
        Action<bool, string>? answer = null;
        // The callback is kept and not called, so the request for the remote configuration stays
        // open until the test answers it.
        RemoteConfig.Initialize((_, _, _, _, callback, _) => answer = callback);
        Wait(1);
        // No player exists after a second, which shows that the start is still holding back.
        Assert.Null(Runtime.Find<Player>());
        if (isThere)
            answer!(true, "{}");

        // When isThere is false, nobody ever calls the callback, so the start has to give up
        // waiting by itself.
        Until(() => Runtime.Find<Player>() != null);
    }

    [Fact]
    public void Whoever_plays_for_nothing_is_told_so()
    {
        // The host must let go of its database before the file can be replaced.
        _server.Dispose();
        var file = Path.Combine(Runtime.Options.PersistentFolder, "accounts.db");
        File.Delete(file);
        // A folder that bears the file's name keeps the new host from opening its database,
        // without a full disk or changed permissions.
        Directory.CreateDirectory(file);
        _server = new AccountHost(Options);
        AccountServices.Use(_server);
        Until(() => IsAtHome && Shows("Your account file can't be used right now. What you own is still in it, but nothing you win today will be kept. Is the disk full?"));

        Runtime.Set<IPayments>(new StandInPayments());
        var caches = Runtime.Get<MetagameCacheCollection>();
        var gems = caches.PlayerCache.Gems;
        Runtime.Get<MetagameShopClient>().Purchase("shop", caches.ShopCache.GetIAPWithSKU("thicket.gems_small")!).Forget();
        // The purchase has to pay out its gems even though the host can't use its file.
        Until(() => caches.PlayerCache.Gems > gems);
    }

    /// <summary>The login may belong to another user of the machine.</summary>
    [Fact]
    public void Whoever_cannot_open_his_login_reads_so_instead_of_learning_the_game_again()
    {
        // FileShare.None keeps the file locked until the test ends, so no other attempt to open it
        // succeeds.
        using var login = new FileStream(Path.Combine(Runtime.Options.PersistentFolder, "protected.dat"), FileMode.Create, FileAccess.Write, FileShare.None);
        // The preferences are created again under the lock, so that they can't rest on something
        // read earlier.
        Runtime.Set(new ProtectedPreferences());
        // This lesson is on offer but leads nowhere by itself. If the game took the player for a
        // new one, it would stay there and not reach home.
        Runtime.Set<IOnboarding>(new Lesson());
        AccountServices.Use(_server);
        Until(() => IsAtHome && Texts.Any(static text => text.StartsWith("Your account file can't be used right now.", StringComparison.Ordinal)));
    }

    [Fact]
    public void Whoever_begins_anew_is_told_where_his_damaged_account_lies()
    {
        _server.Dispose();
        // Five thousand question marks are no database, so the new host has to put the file aside
        // and begin with another.
        File.WriteAllText(Path.Combine(Runtime.Options.PersistentFolder, "accounts.db"), new string('?', 5000));
        _server = new AccountHost(Options);
        AccountServices.Use(_server);
        Until(() => IsAtHome && Texts.Any(static text => text.StartsWith("Your account file was damaged", StringComparison.Ordinal)));
        var aside = Assert.Single(Directory.GetFiles(Runtime.Options.PersistentFolder, "accounts.db.damaged-*"));
        // The message ends with the full path of the file that was put aside. The shown text can
        // contain zero-width spaces, which are removed before the comparison.
        Assert.Contains(Texts, text => text.Replace("\u200b", "", StringComparison.Ordinal).EndsWith($": {aside}", StringComparison.Ordinal));
    }

    [Fact]
    public void What_the_makers_try_with_a_player_is_remembered()
    {
        Action<bool, string>? answer = null;
        RemoteConfig.Initialize((_, _, _, _, reply, _) => answer = reply);
        Until(() => IsAtHome);
        // The answer comes when the player is already at home, so the test group must be stored
        // even though the start went on without it.
        answer!(true, """{"VrelABTests":{"tests":[{"name":"hats","group":"a","version":1,"state":"on"}]}}""");
        Assert.Contains("hats", Runtime.Get<PreferenceStore>().GetString("ABTest.KnowTests"), StringComparison.Ordinal);
    }

    [Fact]
    public void The_makers_hear_when_the_machine_runs_out_of_memory()
    {
        Until(() => IsAtHome);
        // The focus is lost before the warning, so the event must report isForeground as "False".
        Runtime.SetFocused(false);
        Runtime.TellOfLowMemory();
        // The log holds one JSON object per line with the newest at the end, so the last line is
        // the event just caused.
        using var line = JsonDocument.Parse(File.ReadLines(Path.Combine(Runtime.Options.PersistentFolder, "events.jsonl")).Last());
        Assert.Equal("LowMemory", line.RootElement.GetProperty("Event").GetString());
        Assert.Equal("False", line.RootElement.GetProperty("Parameters").GetProperty("isForeground").GetString());
    }

    [Fact]
    public void A_new_player_learns_the_game_before_any_server_knows_him()
    {
        var lesson = new Lesson();
        Runtime.Set<IOnboarding>(lesson);
        Until(() => lesson.HasBegun);
        // The road has carried no connection yet, so the account that the lesson plays with exists
        // on this machine alone.
        Assert.False(_road.WasUsed);
        Assert.Equal(Player.OnlyHere, Runtime.Get<Player>().AccessToken);
        Assert.Equal("TutorialHand", PlayerPreferences.GetABTestGroup("TutorialHighlight"));

        var name = Runtime.Get<MetagameCacheCollection>().PlayerCache.Name;
        var end = OnboardingCheats.CompleteTutorial();
        Until(() => end.IsCompletedSuccessfully);
        // The lesson is still on offer after the restart, but its steps are complete, so this
        // start goes on to the server and home.
        App.RestartGame();
        Until(() => IsAtHome);
        Assert.True(Runtime.Get<Player>().HasServerAccount);
        // The name from the offline account must carry over to the one on the server.
        Assert.Equal(name, Runtime.Get<MetagameCacheCollection>().PlayerCache.Name);
    }

    /// <summary>The player has played the first matches offline, and needs a network only after them.</summary>
    [Fact]
    public void Whoever_comes_to_a_server_late_is_led_to_his_first_reward_all_the_same()
    {
        var lesson = new Lesson();
        Runtime.Set<IOnboarding>(lesson);
        Until(() => lesson.HasBegun);
        while (!Runtime.Get<MetagameCacheCollection>().PlayerCache.TutorialStep.IsComplete)
        {
            // The steps are completed one by one, because the cache tells whether another is left
            // only after the previous call has finished.
            var step = Runtime.Get<MetagamePlayerClient>().CompleteTutorialStep();
            Until(() => step.IsCompletedSuccessfully);
        }

        // Lesson does nothing once its steps are complete, so the test opens the menus itself.
        Runtime.Get<SceneWireframe>().PresentMetagame(static () => new NavigationViewController(), static menus => menus.GoHome());
        Wait(3);
        // With no messages left even dialling fails, so the first start that needs a server can't
        // reach it.
        _road.MessagesLeft = 0;
        App.RestartGame();
        Until(() => Shows("Try again"));
        Wait(3);
        _road.MessagesLeft = int.MaxValue;
        ComeHome();
        Until(() => Runtime.Get<Overlayer>().IsLeading);
        See("Your trophies have earned you something. Come and see!");
    }

    /// <summary>The client sends about ten messages during a start.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    [InlineData(20)]
    public void A_connection_that_breaks_during_the_start_is_only_a_delay(int messages)
    {
        // With 0, not even the dialling succeeds. With 1 to 8, the line breaks between two
        // messages of the start, and 20 is more than a start needs. The count isn't refilled by
        // dialling again, so the client stays cut off until the test raises it.
        _road.MessagesLeft = messages;
        // Both ends are allowed, because the limit may be reached before or after the player gets
        // home.
        Until(() => IsAtHome || Shows("Try again"));
        Wait(3);
        _road.MessagesLeft = int.MaxValue;
        ComeHome();
        Assert.True(Runtime.Get<Player>().HasServerAccount);
    }

    [Fact]
    public void A_server_that_is_started_again_takes_back_whoever_is_at_home()
    {
        Until(() => IsAtHome);
        var name = Runtime.Get<MetagameCacheCollection>().PlayerCache.Name;
        // This popup is a marker: if it is still open at the end, the new login has left the
        // player's screens alone.
        Runtime.Get<Screens>().Open<GenericPopupViewController>(setup: static popup => popup.Heading = "News").Forget();
        Wait(1);
        _server.Dispose();
        Until(() => Shows("Try again"));
        Assert.True(App.IsCovered);
        Wait(2);

        // The back key must not close screens behind the message.
        GoBack();

        _server = new AccountHost(Options);
        // The config client keeps the host that it was made with, so it must be made again. The
        // road finds the new host by itself.
        Runtime.Set<IMetagameConfigClient>(new AccountConfigClient(_server));
        ComeHome();
        See("News");
        Assert.Equal(name, Runtime.Get<MetagameCacheCollection>().PlayerCache.Name);
    }

    [Fact]
    public void Home_has_its_music_as_soon_as_that_is_loaded()
    {
        Until(() => IsAtHome);
        Until(() => Runtime.Get<AudioSystem>().IsPlaying("MenuMusic"));
    }

    /// <summary>Some proxies close a connection on which nobody has spoken for 30 seconds.</summary>
    [Fact]
    public void The_line_to_a_friends_server_is_never_silent_for_long()
    {
        // The address changes what the client believes about its server. The road still leads to
        // the host in this process.
        Runtime.Set(new EnvironmentData { MetagameUrl = "friend" });
        Until(() => IsAtHome);

        // The requests that follow the login are over by then.
        Rest(30);
        // The road lowers this number with each message, so a different value later proves that
        // the client has spoken in between.
        var messages = _road.MessagesLeft;
        Rest(30);
        Assert.NotEqual(messages, _road.MessagesLeft);

        // The server answers in real time, and the client asks again 25 seconds after each answer.
        void Rest(int seconds)
        {
            for (; seconds > 0; seconds--)
            {
                Wait(1);
                Until(() => Runtime.Get<IMetagameClient>() is MetagameClient { IsWaiting: false });
            }
        }
    }

    [Fact]
    public void A_match_goes_on_while_the_account_is_away()
    {
        Until(() => IsAtHome);
        Runtime.Get<PlayerPreferencesVolatile>().InGameplay = true;
        // The limit is set before the cut. The other way round, the client could connect again at
        // once.
        _road.MessagesLeft = 0;
        _road.Cut();
        // The check runs after each second, so a cover that showed up for a moment would be
        // noticed too.
        for (var i = 0; i < 20; i++)
        {
            Wait(1);
            Assert.False(App.IsCovered);
        }

        // In the menus, the message covers the screen until the account is loaded.
        Runtime.Get<PlayerPreferencesVolatile>().InGameplay = false;
        Until(() => App.IsCovered);
        _road.MessagesLeft = int.MaxValue;
        ComeHome();
    }

    [Fact]
    public void A_connection_that_is_lost_as_a_chest_is_tapped_comes_back()
    {
        Until(() => IsAtHome);
        Wait(2);
        new Finger(Runtime).Tap(Runtime.Scenes.FindFirst<FreeChestView>()!);
        Wait(0.1);
        // The cut comes a tenth of a second after the tap, while the chest is still being dealt
        // with.
        _road.Cut();
        // This is real time and not the game's. It lets the threads behind the connection notice
        // the cut before the game goes on.
        Thread.Sleep(100);
        Wait(1);
        ComeHome();
    }

    [Fact]
    public void A_machine_that_slept_finds_its_player_at_home()
    {
        Until(() => IsAtHome);
        var caches = Runtime.Get<MetagameCacheCollection>();
        // An end time of 1 lies long in the past and marks this entry as stale. Once the cache
        // holds another value, or no promotion at all, it has been refreshed.
        caches.ScheduledDiscountCache.UpdateCache(new LiveopsPromos { CoinRushInstance = new CoinRushSpec { EndTime = 1 } });
        Runtime.Awake(3600);
        // The start was the first login, and waking up after an hour must cause the second.
        Until(() => IsAtHome && caches.Logins == 2);
        // The same caches are still in use, so the game has logged in again without starting anew.
        Assert.Same(caches, Runtime.Get<MetagameCacheCollection>());

        // The promotion from before the break is over, and another one may run.
        Until(() => caches.ScheduledDiscountCache.Promos.CoinRushInstance?.EndTime != 1);
    }

    [Fact]
    public void Whoever_stays_at_home_overnight_sees_what_is_on_today()
    {
        Until(() => IsAtHome);
        var caches = Runtime.Get<MetagameCacheCollection>();
        caches.ScheduledDiscountCache.UpdateCache(new LiveopsPromos { CoinRushInstance = new CoinRushSpec { EndTime = 1 } });
        // A whole day, 86,400 seconds, passes in the game's time while the player stays connected.
        Wait(24 * 60 * 60);
        Until(() => caches.ScheduledDiscountCache.Promos.CoinRushInstance?.EndTime != 1);
        // The count is still 1, so the promotions were refreshed without a new login, unlike after
        // a sleep.
        Assert.Equal(1, caches.Logins);
    }

    [Fact]
    public void A_link_that_comes_while_the_account_is_away_is_followed_later()
    {
        Until(() => IsAtHome);
        Until(() => Runtime.Get<MetagameCacheCollection>().PlayerCache.TutorialStep.IsComplete);
        _road.Cut();
        Until(() => App.IsCovered);
        // The link arrives while the message covers the screen. It has to be kept until the player
        // is home, where the server can answer that no team has this code.
        Runtime.Get<DeepLinkingUtils>().Activate("thicket://example.com/?m=K7M2Q");
        Wait(5);
        ComeHome();
        Until(() => Shows("There's no team with this code"));
    }

    [Fact]
    public void A_broken_first_screen_is_no_end()
    {
        Runtime.Set<IOnboarding>(new BrokenLesson());
        Until(() => Shows("Something went wrong while the island was waking up."));
        // The working lesson is in place before the tap, so the second attempt doesn't meet the
        // broken one again.
        Runtime.Set<IOnboarding>(new Lesson());
        Tap("Try again");
        // This waits for IsReady and not for home, because Lesson doesn't lead there.
        Until(() => App.IsReady);
    }

    [Fact]
    public void A_server_that_rests_says_for_how_long()
    {
        // The minutes are rounded up: 90 seconds are shown as 2, and after 31 more the remaining
        // 59 are shown as 1.
        var end = Runtime.Time.UtcNow.TotalSeconds() + 90;
        _road.Answer = () => throw new RequestException(QuenzaCodes.Maintenance) { Metadata = new Dictionary<string, string> { ["maintenanceUntilUnix"] = $"{end}" } };
        Until(() => Shows("Minutes left: 2"));
        Wait(31);
        See("Minutes left: 1");

        // The player can close the message, but cannot go on before the maintenance is over.
        Tap("OK");
        Wait(2);
        See("Minutes left: 1");
        // With the waits of 31 and 2 seconds before, this makes 93, so the announced 90 are over
        // and the countdown must be gone.
        Wait(60);
        Assert.False(Shows("Minutes left: 1"));
        _road.Answer = null;
        ComeHome();
    }

    /// <summary>The operator may end the maintenance early, or prolong it.</summary>
    [Fact]
    public void A_server_that_has_rested_lets_those_in_who_wait_and_can_rest_again()
    {
        Until(() => IsAtHome);
        // The second round shows that a rest that has ended leaves nothing behind that would hide
        // the next one.
        for (var rests = 0; rests < 2; rests++)
        {
            Rest(hours: 1);
            _road.Cut();
            Until(() => Shows("Minutes left: 60"));
            // The new end is announced while the message is open. The player taps nothing, so the
            // client has to ask again by itself to get from 60 to 120.
            Rest(hours: 2);
            Until(() => Shows("Minutes left: 120"));
            _road.Answer = null;
            Until(() => IsAtHome && !Shows("Maintenance"));
        }

        void Rest(int hours)
        {
            var end = Runtime.Time.UtcNow.TotalSeconds() + (hours * 3600);
            // Each call captures its own end, so a later rest doesn't change the answer that an
            // earlier one has set.
            _road.Answer = () => throw new RequestException(QuenzaCodes.Maintenance) { Metadata = new Dictionary<string, string> { ["maintenanceUntilUnix"] = $"{end}", ["maintenanceEnableRetry"] = "true" } };
        }
    }

    /// <summary>This happens with each new version of the game.</summary>
    [Fact]
    public void A_server_that_rests_can_be_away_then_want_a_newer_game_and_rest_once_more()
    {
        const string Rest = "Minutes left: 60", Wish = "There's a new version";
        // LetRest reads this variable when it is called, so a later assignment moves the end that
        // it announces.
        var end = Runtime.Time.UtcNow.TotalSeconds() + 3600;
        Until(() => IsAtHome);
        _road.Answer = LetRest;
        _road.Cut();
        Until(() => Shows(Rest));
        (_road.Answer, _road.MessagesLeft) = (null, 0);
        Wait(60);
        // The server can't be reached now, but the countdown goes on from 60 to 59 and isn't
        // replaced by a complaint about the connection.
        See("Minutes left: 59");
        Assert.False(Shows("We can't reach the jungle"));
        _road.MessagesLeft = int.MaxValue;
        _road.Answer = static () => throw new RequestException(QuenzaCodes.NeedUpdate);
        Until(() => Shows(Wish));
        Assert.False(Shows("Maintenance"));
        // More than a minute has passed, so the old end would give 59 or less and the wait for 60
        // below would fail.
        end = Runtime.Time.UtcNow.TotalSeconds() + 3600;
        _road.Answer = LetRest;
        Until(() => Shows(Rest));
        Assert.False(Shows(Wish));
        _road.Answer = null;
        Until(() => IsAtHome && !Shows("Maintenance"));

        IMessage LetRest() => throw new RequestException(QuenzaCodes.Maintenance) { Metadata = new Dictionary<string, string> { ["maintenanceUntilUnix"] = $"{end}" } };
    }

    [Fact]
    public void A_server_that_wants_a_newer_game_no_longer_lets_those_in_who_wait()
    {
        const string wish = "There's a new version";
        _road.Answer = static () => throw new RequestException(QuenzaCodes.NeedUpdate);
        Until(() => Shows(wish));
        // The client has time to ask again here, and as long as the answer stays the same, the
        // message must stay as well.
        Wait(70);
        See(wish);
        _road.Answer = null;
        ComeHome();
        Until(() => !Shows(wish));
    }

    /// <summary>The match or the chest that the player waits for will never come.</summary>
    [Theory]
    [InlineData("battle")]
    [InlineData("Free")]
    public void A_server_that_goes_to_rest_says_so_also_to_those_who_wait_for_something(string wish)
    {
        GoToRest();
        Tap(wish);
        HearOfRest();
    }

    [Fact]
    public void Whoever_taps_a_chest_while_something_else_is_refused_hears_why_as_well()
    {
        GoToRest();
        new Finger(Runtime).Tap(Runtime.Scenes.FindFirst<FreeChestView>()!);
        // This second request follows the tap at once, so two refusals can come together. The one
        // for the chest must not get lost behind the other.
        Runtime.Get<IMetagameClient>().HealthCheck().Forget();
        HearOfRest();
    }

    [Fact]
    public void Whoever_logs_in_elsewhere_reads_so_and_can_come_back()
    {
        Until(() => IsAtHome);
        var wasSentAway = false;
        // The other login uses the same token and runs beside the game. Its result arrives when
        // the server ends that connection.
        LogInElsewhere(Runtime.Get<Player>().AccessToken).ContinueWith(elsewhere => wasSentAway = elsewhere.Result, TaskScheduler.Default);
        Until(() => Shows("Try again") && CanTap("Try again"));
        See("Your account is in use on another device. Try again to carry on here.", "903");
        ComeHome();
        // Coming back here must end the other connection, so the account isn't in use in two
        // places.
        Until(() => wasSentAway);
    }

    /// <summary>A link may lead to any server, so the game must ask first.</summary>
    [Fact]
    public void Whoever_is_invited_to_a_new_server_is_asked_before_he_plays_there()
    {
        using var certificate = new ServerSecrets(Runtime.Options.PersistentFolder).LoadCertificate();
        var trust = new KnownServers(KnownServers.DefaultFile) { IsWary = true };
        Runtime.Set<IServerTrust>(trust);
        // The road calls this before it opens a line, so a refusal by the trust check stops the
        // client before its first message.
        _road.Meet = host => trust.Check(host, ConnectionSockets.Port, certificate);
        Until(() => Shows("Go there") && CanTap("Go there"));
        Assert.Contains(Texts, static text => text.StartsWith("This invitation leads to local.", StringComparison.Ordinal));
        // No line has been opened at this point, although the client has already tried to dial.
        Assert.False(_road.WasUsed);
        Tap("Go there");
        Until(() => IsAtHome);
    }

    /// <summary>The login page of such a network answers in place of the server.</summary>
    [Fact]
    public void Whoever_logs_in_to_a_hotels_network_comes_home_without_a_tap()
    {
        Until(() => IsAtHome);
        _road.Meet = static _ => throw new AuthenticationException("The server is another one.");
        _road.Cut();
        Until(() => Shows("Nobody home"));
        Wait(40);
        // Forty seconds of further attempts must not pile up copies of the same message.
        Assert.Single(Texts, "Nobody home");
        _road.Meet = null;
        Until(() => IsAtHome && !Shows("Nobody home"));
    }

    [Fact]
    public void Whoever_plays_at_a_friends_reads_that_the_server_does_not_answer()
    {
        Until(() => IsAtHome);
        // The address changes after the login, so the player gets home first and the failed
        // reconnection then names this server.
        Runtime.Set(new EnvironmentData { MetagameUrl = "ann.example" });
        _road.MessagesLeft = 0;
        _road.Cut();
        Until(() => Shows("\"ann.example\" doesn't answer. Check the address and your connection, then try again."));
        _road.MessagesLeft = int.MaxValue;
        ComeHome();
    }

    [Fact]
    public void Whoever_has_a_full_disk_reads_so_and_not_what_was_wrong_before()
    {
        const string line = "We can't reach the jungle right now. Check your connection and try again.";
        const string disk = "Your account can't be saved right now. Is the disk full? Make some room, then try again.";
        Until(() => IsAtHome);
        _road.MessagesLeft = 0;
        _road.Cut();
        Until(() => Shows(line));
        // The road looks at Answer before it looks at the limit, so this refusal gets through
        // although no messages are left.
        _road.Answer = static () => throw new RequestException(QuenzaCodes.Internal);
        Until(() => Shows(disk) && !Shows(line));
        (_road.Answer, _road.MessagesLeft) = (null, int.MaxValue);
        ComeHome();
        Until(() => !Shows(disk));

        // At home, a request fails for this reason before the next login does.
        _road.MessagesLeft = 0;
        // Dialling now fails as it does with a dead line, so the message about the disk can come
        // only from the reason given here.
        Runtime.Get<IMetagameClient>().ForceDisconnect(new RequestException(QuenzaCodes.Internal));
        Until(() => Shows("Try again"));
        Assert.True(Shows(disk));
    }

    [Fact]
    public void A_server_that_talks_nonsense_can_be_asked_again()
    {
        // The code says that the login worked, but the answer carries no player.
        _road.Answer = static () => new AuthenticatePlayerAnswer { Code = QuenzaCodes.Ok };
        Until(() => Shows("Try again"));
        See("The login didn't work. Please try again.");
        _road.Answer = null;
        ComeHome();
    }

    /// <summary>The player was at home when the ban began.</summary>
    [Theory]
    [InlineData("ban", "A word from the makers")]
    [InlineData("", "Try again")]
    public void Whoever_is_banned_reads_why(string action, string text)
    {
        Until(() => IsAtHome);
        // An empty action stands for a ban without details: Ban is then null, and the player gets
        // the plain "Try again" in place of the makers' word.
        _road.Answer = () => new AuthenticatePlayerAnswer { Code = QuenzaCodes.Banned, DataPlayer = new DataPlayer { Ban = action.Length > 0 ? new Ban { Action = action } : null } };
        _road.Cut();
        Until(() => Shows("Try again") && CanTap("Try again"));
        Tap("Try again");
        var cover = Runtime.Get<SceneWireframe>().CurrentLoadingViewController!;
        // The text must lie on top of the loading screen, where the player can read it.
        Until(() => cover.GetTopMostViewController() is GenericPopupViewController && Shows(text));
        Wait(1);
        // The back key must not get a banned player past the message.
        GoBack();
        See(text);
    }

    [Fact]
    public void A_part_of_the_start_that_is_called_off_is_only_missed()
    {
        // Awaiting a canceled task throws, so this shows that the start gets over a step that ends
        // in this way.
        Runtime.Get<StartupPlan>().Replace("published assets", static () => Task.FromCanceled(new CancellationToken(canceled: true)));
        Until(() => IsAtHome);
    }

    [Fact]
    public void A_game_that_starts_anew_leaves_nothing_behind()
    {
        Until(() => IsAtHome);
        // The old objects are held by weak references alone, so the test itself doesn't keep them
        // alive.
        var old = Remember();
        var scenes = Runtime.Scenes.All.Count;
        App.RestartGame();
        // Two restarts in a row must have the effect of one, which the counts of scenes and caches
        // below confirm.
        App.RestartGame();
        Assert.False(App.IsReady);
        Until(() => IsAtHome);
        Assert.Equal(scenes, Runtime.Scenes.All.Count);
        Assert.Equal(1, Runtime.Services.Count(static service => service is MetagameCacheCollection));
        // Delayed work of the old game may still hold its objects, so it gets ten seconds to
        // finish.
        Wait(10);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // The first collection can leave objects alive for their finalizers. Once those have run,
        // this one takes the rest.
        GC.Collect();
        // The names of the types that are still alive appear in the failure, which shows where to
        // look for the reference.
        Assert.Empty(old.Where(static thing => thing.IsAlive).Select(static thing => thing.Target!.GetType().Name));
    }

    /// <summary>The game can restart at any moment, for instance during the animation of new trophies.</summary>
    [Fact]
    public void A_game_that_starts_anew_can_be_touched_whatever_went_on_before()
    {
        Until(() => IsAtHome);
        var block = InputBlock.OutsideMatches();
        App.RestartGame();
        // IsAtHome may still be true of the old game, so the test first waits until that one is
        // gone.
        Until(() => !App.IsReady);
        Until(() => IsAtHome);
        // The block from the old game ends only now. Neither its long life nor its late end may
        // leave the new game's input switched off.
        block.Dispose();
        Wait(2);
        Assert.True(Runtime.Get<EventSystem>().Enabled);
    }

    [Fact]
    public void An_ad_that_was_on_when_the_game_starts_anew_is_forgotten()
    {
        Until(() => IsAtHome);
        Runtime.Get<AdOffers>().Watch(AdPlacement.YarvoTV).Forget();
        Wait(1);
        Assert.True(Runtime.Get<AdsSystem>().IsWatchingAd);
        App.RestartGame();
        Until(() => !App.IsReady);
        var seen = new HashSet<string>();
        Until(() =>
        {
            // The texts are gathered at each look, so a message that shows only briefly during the
            // start is caught as well.
            seen.UnionWith(Texts);
            return IsAtHome;
        });
        Assert.False(Runtime.Get<AdsSystem>().IsWatchingAd);
        Assert.DoesNotContain("Watch the ad to the end to get your reward.", seen);
    }

    [Fact]
    public void A_screen_that_breaks_on_its_way_out_keeps_no_game_from_starting_anew()
    {
        Until(() => IsAtHome);
        // The restart has to close this popup, and its handler throws just then.
        Runtime.Get<Screens>().Open<GenericPopupViewController>(setup: static popup => popup.OnDismiss = static () => throw new InvalidOperationException("broken")).Forget();
        Wait(1);
        App.RestartGame();
        Until(() => !App.IsReady);
        Until(() => IsAtHome);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_deletes_his_account_begins_anew_as_somebody_else(bool isAnswerLost)
    {
        Until(() => IsAtHome);
        var before = (Cache: Runtime.Get<MetagameCacheCollection>().PlayerCache, Runtime.Get<Player>().PublicId);
        PlayerPreferences.SoundFxOn = false;
        PlayerPreferences.NumberOfMatchesPlayed = 3;
        Runtime.Get<Screens>().Open<DeleteAccountPopupViewController>().Forget();
        Until(() => Shows("confirm") && CanTap("confirm"));
        // This is set once the button can be tapped, so that the lost answer is the one to the
        // deletion and not to an earlier request.
        _road.LosesAnswer = isAnswerLost;
        Tap("confirm");
        // When the answer is lost, the player may have to try again. The repeated request must not
        // be reported as a failure, although the account may be gone already.
        Until(() =>
        {
            if (Shows("Try again") && CanTap("Try again"))
                Tap("Try again");

            Assert.DoesNotContain("That didn't work. Please try again.", Texts);
            return !App.IsReady;
        });
        Until(() => IsAtHome);
        var after = Runtime.Get<MetagameCacheCollection>().PlayerCache;
        Assert.NotSame(before.Cache, after);
        Assert.NotEqual(before.PublicId, after.PublicId);
        Assert.Equal(after.PublicId, PlayerProfile.PlayerId);
        // The sound setting outlives the account, while the number of matches must be gone even
        // from the file on disk.
        Assert.False(PlayerPreferences.SoundFxOn);
        Assert.DoesNotContain("Played", File.ReadAllText(Path.Combine(Runtime.Options.PersistentFolder, "preferences.json")), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("Yes")]
    [InlineData("No")]
    public void A_new_installation_can_have_its_old_account_back(string answer)
    {
        // This cached configuration is in place before the start reads it, and it allows both
        // saving and restoring a backup.
        Runtime.Get<PreferenceStore>().SetString("RemoteConfig.CacheData", """{"PlayerBackup": {"SaveEnabled": true, "LoadEnabled": true}}""");
        Until(() => IsAtHome);
        var old = Runtime.Get<Player>().PublicId;
        // The login is forgotten while the rest of the folder stays, so the next start has no
        // account but can offer the old one.
        Runtime.Get<Player>().Reset();
        App.RestartGame();
        Until(() => Shows(answer) && CanTap(answer));
        Tap(answer);
        Until(() => IsAtHome);
        // "Yes" must bring back the same public id, and "No" must lead to a different one.
        Assert.Equal(answer == "Yes", Runtime.Get<Player>().PublicId == old);
    }

    /// <summary>Brings the player home, on a server that announces its maintenance.</summary>
    private void GoToRest()
    {
        _server.Dispose();
        // This host replaces the first before the game has logged in, so the player comes home on
        // a public one from the outset.
        _server = new AccountHost(Options, isPublic: true);
        Runtime.Set<IMetagameConfigClient>(new AccountConfigClient(_server));
        Until(() => IsAtHome);
        Wait(2);
        new Announcements(Runtime.Options.PersistentFolder).Write(new Announcement(RestsUntil: Runtime.Time.UtcNow.TotalSeconds() + 3600));
        // The host lives in real time, so Wait wouldn't help here. It needs this moment to take
        // notice of the written file.
        Thread.Sleep(1100);
    }

    /// <summary>
    /// Closes whatever lies in the way, one popup or "OK" at each look, until the countdown
    /// appears. A general failure text ends the test at once, because the player should hear the
    /// real reason.
    /// </summary>
    private void HearOfRest() => Until(() =>
    {
        Assert.DoesNotContain(Texts, static text => text.StartsWith("That didn't work.", StringComparison.Ordinal));
        if (Top is ReminderPopupViewController)
            GoBack();
        else if (Shows("OK") && CanTap("OK"))
            Tap("OK");

        return Texts.Any(static text => text.StartsWith("Minutes left: ", StringComparison.Ordinal));
    });

    /// <returns>Whether the server has ended this other connection.</returns>
    private async Task<bool> LogInElsewhere(string token)
    {
        // This connection goes to the host directly and not over the road, so neither a cut nor a
        // limit affects it. It doesn't return to the game's thread after its awaits either, and
        // can go on while the test waits there.
        await using var elsewhere = await ClientConnection.Open(await ((IMetagameDialer)_server).Dial("", ConnectionSockets.Port, CancellationToken.None).ConfigureAwait(false)).ConfigureAwait(false);
        await ILogin.Over(elsewhere).Authenticate(new AuthenticatePlayerArgs { AccessToken = token }).ConfigureAwait(false);
        return await elsewhere.Ended.ConfigureAwait(false);
    }

    /// <summary>
    /// Inlined into the test, the strong references used here could stay on its stack and keep the
    /// old objects alive through the collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference[] Remember() =>
        [new(Runtime.Get<MetagameCacheCollection>()), new(Runtime.Get<IMetagameClient>()), new(Runtime.Get<SceneWireframe>()), new(Top), new(Runtime.Get<Player>())];

    /// <summary>A tutorial that ends when the test wants it.</summary>
    private sealed class Lesson : IOnboarding
    {
        public bool IsOffered => true;
        public bool HasBegun { get; private set; }
        public void Begin() => HasBegun = true;
    }

    /// <summary>
    /// Fails as soon as it begins, so the start breaks at its first screen.
    /// </summary>
    private sealed class BrokenLesson : IOnboarding
    {
        public bool IsOffered => true;
        public void Begin() => throw new InvalidOperationException("broken");
    }

    /// <summary>A connection to the server that the test can cut.</summary>
    private sealed class Road(Func<IMetagameDialer> server) : IMetagameDialer
    {
        /// <summary>
        /// The latest line to the real host, or null before the first. Lines with made-up answers
        /// aren't kept here, so Cut doesn't reach them and WasUsed doesn't count them.
        /// </summary>
        private Stream? _stream;

        /// <summary>The number of messages that the client can still send before the connection is lost.</summary>
        public int MessagesLeft { get; set; } = int.MaxValue;

        /// <summary>Creates the answer to all requests; null if the real server answers.</summary>
        public Func<IMessage>? Answer { get; set; }

        /// <summary>Whether the connection is lost before the next answer arrives.</summary>
        public bool LosesAnswer { get; set; }

        /// <summary>Checks the server's identity before the first message.</summary>
        public Action<string>? Meet { get; set; }

        /// <summary>
        /// Stays true after a cut, since the closed line isn't cleared.
        /// </summary>
        public bool WasUsed => _stream != null;

        public async Task<Stream> Dial(string host, int port, CancellationToken cancellation)
        {
            Meet?.Invoke(host);
            // Answer matters at the moment of dialling. An open line keeps talking to the real
            // host until it is cut, so tests set Answer first and call Cut afterwards.
            if (Answer is { } answer)
                return Serve(answer);

            if (MessagesLeft == 0)
                throw new IOException("Nobody is there.");

            // The host is looked up for each connection, which lets a test replace it between two
            // of them.
            var line = await server().Dial(host, port, cancellation).ConfigureAwait(false);
            // The callbacks get the inner line and can close it under the client, while the field
            // keeps the outer one for Cut.
            return _stream = new Wire(line, () => Count(line), () => LoseAnswer(line));
        }

        /// <summary>
        /// Does nothing before the first connection. The client may dial again at once, unless
        /// Answer, Meet or MessagesLeft prevents it.
        /// </summary>
        public void Cut() => _stream?.Dispose();

        /// <summary>
        /// Takes one message off the limit. With MessagesLeft at 2, two messages pass and leave 0;
        /// the third closes the line and throws, and from then on Dial refuses as well.
        /// </summary>
        private void Count(Stream line)
        {
            if (MessagesLeft == 0)
            {
                line.Dispose();
                throw new IOException("The line is dead.");
            }

            MessagesLeft--;
        }

        private void LoseAnswer(Stream line)
        {
            if (!LosesAnswer)
                return;

            // The flag is cleared before the line is closed, so just one answer gets lost and the
            // next connection works.
            LosesAnswer = false;
            line.Dispose();
            throw new IOException("The line is dead.");
        }

        private static Stream Serve(Func<IMessage> answer)
        {
            var (client, server) = DuplexStream.CreatePair();
            // The lambda is async, so an answer that throws becomes a failed task of that one
            // request, which is how the tests send refusals such as Maintenance.
            new ServerConnection(server).Serve(async (_, _) => answer()).Forget();
            return client;
        }
    }
}
