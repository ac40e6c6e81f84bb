/*
 * Drives whole game clients against an account server, from the play button through lobby, match
 * and results back home, and breaks the connections in between. Clients with hostsMatches: true
 * find matches without further help; the other tests create a ServerProgram for them, or do
 * without one on purpose. Until and Wait advance the client they are called on and the programs
 * passed to them, so a server or friend that is left out stands still. Do reads the state of the
 * account server, which tests compare with what the client shows. The helpers at the end lose a
 * match, log in from a second device, and unlock team play.
 */
using System.Globalization;
using System.Text.Json;
using Backend.Hosting;
using Backend.Matches;
using Engine.Ui;
using Game.Account;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Matches;
using Game.Metagame.Modes;
using Game.Metagame.Teams;
using Game.Platform.Assets;
using Game.Platform.Clock;
using Game.Platform.Reporting;
using Game.Screens.Hud;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Startup;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;
using Thicket.Serve;
using Finger = Game.Screens.Tests.Finger;
using Player = Game.Metagame.Players.Player;

namespace Thicket.Tests;

/// <summary>Players go from home into a match, and back.</summary>
public sealed partial class MatchEntryTests : AccountsTest
{
    /// <summary>
    /// Tests read this inside the lambda of a client's Wait, because joining has to happen on
    /// behalf of that client and not of the one who made the team.
    /// </summary>
    [Dependency] private static partial ITeams Teams { get; }

    /// <summary>The message on the loading screen, which covers all others.</summary>
    private static IViewController? Cover => Runtime.Current.Get<SceneWireframe>().CurrentLoadingViewController?.GetTopMostViewController();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_game_that_starts_anew_during_a_match_forgets_it(bool isRunning)
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        ann.Play();
        // Without isRunning, the restart may hit any stage after the game core is enabled, such as
        // loading or the lobby.
        ann.Until(() => GameCore.Enabled && (!isRunning || GameCore.MatchReferee is { State: MatchState.Running }));
        ann.Restart();
        // Ten seconds give a client that still remembers the old match the time to go back into
        // it, which the next two checks would notice.
        ann.Wait(10);
        Assert.True(ann.IsAtHome);
        Assert.False(GameCore.Enabled);

        // The next match works as usual.
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
    }

    [Theory]
    [InlineData(MatchState.PreLobby, 0)] // the arena is still loading
    [InlineData(MatchState.Lobby, 0)]
    [InlineData(MatchState.Running, 1)]
    [InlineData(MatchState.Finish, 1)]
    public void A_match_counts_once_if_its_player_closes_the_game(MatchState state, int matches)
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        // The case of a finished match kills the bots by a cheat, so cheats have to be allowed
        // before the match begins.
        ann.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        var id = ann.Account.Player.Data.Id;
        ann.Play();
        // A running match ends this wait for all cases. For Lobby, that keeps the test from
        // hanging if the lobby is already over; for Finish, the match must run before the bots can
        // be killed below.
        ann.Until(() => GameCore.Enabled && (state == MatchState.PreLobby || GameCore.MatchReferee is { State: MatchState.Running } || GameCore.MatchReferee is { State: var present } && present == state));
        if (state == MatchState.Finish)
        {
            using (ann.Runtime.Enter())
                GameCore.MatchReferee!.Cheats.KillAllBots();

            ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Finish });
        }

        ann.Close();
        // The client is closed, so the count comes from the account server. It is summed over all
        // characters: 0 for a player who left before the match ran, 1 afterwards, even if the
        // match was already decided.
        Assert.Equal(matches, Do(transaction => transaction.Find(id)!.Account.Get<PlayerStats>().Data.CharStats.Values.Sum(static played => (int)played.MatchesPlayed)));
    }

    [Fact]
    public void Whoever_lacks_new_content_knows_it_at_home_in_a_match_and_after_it()
    {
        var (sources, published) = (Directory.CreateTempSubdirectory("published"), Directory.CreateTempSubdirectory("served"));
        // One published file that the client does not have is enough to make content missing. The
        // client learns of it through the address of the local server.
        File.WriteAllText(Path.Combine(sources.CreateSubdirectory("words").FullName, "Greeting.txt"), "Hello");
        Assert.Empty(BundlePublisher.Write(sources.FullName, published.FullName));
        using var server = new LocalServer { Folder = published.FullName };
        using var ann = new PlayerProgram(Accounts, hostsMatches: true, content: server.Address + "/{1}");
        ann.Until(() => ann.Runtime.Scenes.FindAll<StatusView>().Single().Downloads.SceneObject.ActiveInHierarchy);
        Assert.True(Lacks());

        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        Assert.True(Lacks());
        ann.LeaveMatch();
        Assert.True(Lacks());
        sources.Delete(recursive: true);
        published.Delete(recursive: true);

        // The pattern is also false if no asset system is found, so the test notices if a match
        // takes the system away instead of keeping its knowledge.
        bool Lacks() => ann.Runtime.Find<IAssetSystem>() is { HasAssetsToDownload: true };
    }

    [Fact]
    public void A_won_match_ends_at_home_with_what_it_has_brought()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var (trophies, gold) = (ann.Account.Player.Data.Trophies, ann.Account.Player.Data.Gold);
        ann.Runtime.Get<ServerDefines>().CheatsEnabled = true;
        var reports = new Reports();
        ann.Runtime.Get<GameAnalytics>().AddLogger(reports);
        ann.Play();
        // The second tap must change nothing: the list of events below has one attempt, one search
        // and one start.
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby });
        Assert.IsType<GameplayViewController>(ann.Top);
        ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Running });
        GameCore.MatchReferee!.Cheats.ToggleAllBotsAttack();
        ann.Wait(20);
        GameCore.MatchReferee.Cheats.KillAllBots();
        ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Finish });
        var result = ann.LeaveMatch();
        Assert.Equal(1, result.Match.RankPosition);
        Assert.True(result.TrophiesDelta > 0);
        Assert.Equal((int)trophies + result.TrophiesDelta, (int)ann.Account.Player.Data.Trophies);
        Assert.Equal((int)gold + result.Gold.TotalGoldReceived, (int)ann.Account.Player.Data.Gold);
        ann.Press("ExitGamePlay");
        ann.WaitForHome();
        ann.Wait(1);
        Assert.False(GameCore.Enabled);
        string[] told =
        [
            "PlayButtonAttempt", "FindingMatch", "PlayButton", "RefereeStartClient", "StartMatch", "CurrencyVariation", "PlayerEndMatch", "MatchRewards", "WinStreak",
            "GameplayInterface_VictoryScreen", "ExitSpectate", "GameplayInterface_MatchSummary", "ExitGamePlay",
        ];
        // Other events may come in between, but the listed ones must appear in exactly this order
        // and only once each.
        Assert.Equal(told, reports.Names.Where(told.Contains));
        Assert.Contains("NetworkMatchStatus", reports.Names);

        // A mode that the player has just played is not tagged as new.
        ann.Until(static () => Runtime.Current.Get<GameModeSchedule>() is var modes && modes.GetGameModeTag(modes.Slots[0]) == null);

        // Events that were held back during the match are in the file as well, in the order of their times.
        var lines = File.ReadLines(Path.Combine(ann.Runtime.Options.PersistentFolder, "events.jsonl")).Select(static line => JsonDocument.Parse(line).RootElement).ToArray();
        // The logger was added after the client had started, so the file may begin with earlier
        // events. Only its last entries, as many as the logger has seen, are compared.
        Assert.Equal(reports.Names, lines.TakeLast(reports.Names.Count).Select(static line => line.GetProperty("Event").GetString()));
        // Events without a time are skipped. The check that some times remain keeps the comparison
        // of orders from passing on an empty list.
        var times = lines.Select(static line => line.GetProperty("Parameters")).Where(static line => line.TryGetProperty("__timestamp__", out _)).Select(static line => long.Parse(line.GetProperty("__timestamp__").GetString()!, CultureInfo.InvariantCulture)).ToArray();
        Assert.NotEmpty(times);
        Assert.Equal(times.Order(), times);
        // The keys are compared as one string, so a new, missing or moved parameter fails the
        // test. Line breaks in the expected text become spaces to match the joined keys.
        Assert.Equal(
            """
            matchId gameMode character characterSkinID characterUpgradeInfo level stickerDeck CouldUseItemButBattledAnyway trophiesPlayer trophiesCharacter league position
            numberOfForcedBots numberOfBotsToFillMatch battleOrder differentCharacters teamSize numberOfChestsOnSlots isSubscriber subscriptionExpiry Locale openedFromSagaMap sagaMapSelectedLevel asyncLoad
            """.ReplaceLineEndings(" "),
            KeysOf("StartMatch"));
        Assert.Equal(
            """
            matchId placement position gameMode character characterSkinID level trophiesPlayer trophiesCharacter Locale charactersOwned deltaTrophies initialTrophies allItems league
            timeWhenFirstAttacked usedHeal numberOfKills matchTime averageFPS battleOrder differentCharacters teamSize numberOfChestsOnSlots sagaMapSelectedLevel
            """.ReplaceLineEndings(" "),
            KeysOf("PlayerEndMatch"));
        Assert.NotEqual("0", lines.Last(static line => line.GetProperty("Event").GetString() == "StartMatch").GetProperty("Parameters").GetProperty("numberOfBotsToFillMatch").GetString());

        // Clones keep the values of this moment, so that later changes to the account's own
        // objects cannot slip into the comparison. After the restart, the client has to arrive at
        // the same state.
        var here = (ann.Account.Player.Data.Clone(), ann.Account.Chests.Data.Clone());
        ann.Restart();
        Assert.Equal(here, (ann.Account.Player.Data, ann.Account.Chests.Data));

        // The device's settings are reported at the first start only.
        Assert.Contains("PlayerStatus", reports.Names);
        Assert.DoesNotContain("DeviceSettings", reports.Names);

        // The keys of an event without those that all events have.
        string KeysOf(string name) => string.Join(' ', lines.Last(line => line.GetProperty("Event").GetString() == name).GetProperty("Parameters").EnumerateObject()
            .Select(static parameter => parameter.Name).Except(["publicId", "corvixId", "sdkChannel", "subSdkChannel", "__timestamp__"]));
    }

    [Fact]
    public void Whoever_is_out_reads_the_same_numbers_until_he_is_home()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var chests = ann.Runtime.Get<MetagameCacheCollection>().ChestCache;
        // These are the numbers before the match. Together with the result they give the expected
        // state at home.
        var (trophies, gold, stars) = ((int)ann.Account.Player.Data.Trophies, ann.Account.Wallet.Gold, chests.MatchChestUnits);
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        ann.Wait(20);
        var killer = GameCore.MatchReferee!.PlayersCollection.BotsInGame[0];
        // The clock is read right before the fatal hit, so the time that the result reports may be
        // at most one second later.
        var clock = GameCore.MatchReferee.SecondsSinceMatchStarted;
        // The largest possible damage, which also ignores invincibility, makes the player fall at
        // once whatever his health is. Naming a bot as the killer makes it a defeat by an
        // opponent.
        ann.Runtime.Get<MainPlayerHolder>().Behaviour!.GetComponent<HealthController>()!.TakeDamage(int.MaxValue, killer, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        // The card can be on the screen before the result has arrived, so the wait asks for both.
        ann.Until(static () => Runtime.Current.Scenes.FindFirst<GameplayDeathView>() is { IsShown: true, HasResult: true });
        var card = ann.Runtime.Scenes.FindFirst<GameplayDeathView>()!;
        // The texts are copied while the card is still shown, before the player leaves the match.
        var (cardTrophies, cardGold, cardStars, cardPresent) = (card.Trophies, card.Gold, card.Stars, card.PresentStars);
        var result = ann.LeaveMatch();
        Assert.Equal((Write(result.TrophiesDelta), Write(result.Gold.TotalGoldReceived)), (cardTrophies, cardGold));
        Assert.Equal((WriteStars(result.WonStars), WriteStars(result.BonusStars)), (cardStars, cardPresent));
        Assert.InRange(result.SecondsLasted, clock, clock + 1);
        ann.Press("ExitGamePlay");
        ann.WaitForHome();
        // The expected state is computed from the start and the result, not read from the client.
        // It is compared twice: with the running client, and after a restart.
        var home = (trophies + result.TrophiesDelta, gold + result.Gold.TotalGoldReceived, stars + result.Match.ChestUnitsGained);
        Assert.Equal(home, ((int)ann.Account.Player.Data.Trophies, ann.Account.Wallet.Gold, chests.MatchChestUnits));
        ann.Restart();
        Assert.Equal(home, ((int)ann.Account.Player.Data.Trophies, ann.Account.Wallet.Gold, ann.Runtime.Get<MetagameCacheCollection>().ChestCache.MatchChestUnits));

        // Gains and zero get a plus sign: 5 gives "+5", -3 gives "-3" and 0 gives "+0". WriteStars
        // differs only in leaving amounts of zero or less empty.
        static string Write(int amount) => amount.ToString("+0;-0;+0", CultureInfo.InvariantCulture);
        static string WriteStars(int amount) => amount > 0 ? Write(amount) : "";
    }

    [Fact]
    public void Players_talk_in_stickers_while_the_lobby_fills()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        ann.Play();
        ann.Until(() => ann.Runtime.Scenes.FindAll<PlayerPinView>().Any());
        new Finger(ann.Runtime).Tap(ann.Runtime.Scenes.FindFirst<LandingView>()!.GetComponentInChildren<EmojiJoystick>()!);
        // The wait also ends when the lobby does. A sticker that does not appear then fails the
        // check below instead of blocking the test.
        ann.Until(() => ann.Runtime.Scenes.FindFirst<StickerView>().Exists() || GameCore.MatchReferee is not { State: MatchState.Lobby });
        Assert.Equal(MatchState.Lobby, GameCore.MatchReferee!.State);
    }

    [Fact]
    public void A_match_that_began_during_a_ceremony_brings_its_summary()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var scenes = ann.Runtime.Scenes;
        // The ceremony is the active scene when the search begins, and it is unloaded only after
        // the match runs. The match must therefore not depend on the scene from which it was
        // entered.
        var ceremony = scenes.Create("Ceremony");
        scenes.SetActive(ceremony);
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        scenes.UnloadNow(ceremony);
        // No check follows, because leaving already has to get through to the result of the match.
        ann.LeaveMatch();
    }

    [Fact]
    public void A_player_who_closes_the_game_on_the_way_into_a_match_is_counted_once()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var reports = new Reports();
        ann.Runtime.Get<GameAnalytics>().AddLogger(reports);
        ann.Play();
        // A pause that ends again is not an exit, so it must not be reported. Quitting is, and the
        // report must come exactly once.
        ann.Runtime.SetPaused(true);
        ann.Runtime.SetPaused(false);
        Assert.DoesNotContain("MatchSetupDetails", reports.Names);
        ann.Runtime.Quit();
        Assert.Single(reports.Names, "MatchSetupDetails");
    }

    [Fact]
    public void A_practice_match_counts_for_nothing_and_asks_nobody()
    {
        // The client neither hosts matches nor gets a match server, so the practice match can only
        // start if it needs no one else.
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        var before = ann.Account.Player.Data.Clone();
        using (ann.Runtime.Enter())
            Runtime.Current.Get<MatchEntry>().Play(new MatchWish { Practice = GameModeType.Train });

        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        using (ann.Runtime.Enter())
            Runtime.Current.Get<MatchExit>().Leave();

        ann.WaitForHome();
        Assert.Equal(before, ann.Account.Player.Data);

        // If the arena cannot be loaded, the player reads that, and is home again.
        ann.Runtime.Scenes.Loaded += static scene => scene.HoldLoading(Task.FromException(new InvalidDataException($"{scene.Name} is broken.")));
        // From here on, each scene that loads is held by a task that has already failed, so the
        // arena of this second practice match cannot open.
        ann.Play(new MatchWish { Practice = GameModeType.Train });
        ann.Until(() => ann.Top is GenericPopupViewController);
        // The second of waiting lets a loading screen that was about to close do so. If it stayed,
        // it would cover the message, and the player could not dismiss it.
        ann.Wait(1);
        Assert.False(ann.IsCovered);
        ann.GoBack();
        ann.WaitForHome();
    }

    [Fact]
    public void A_match_that_is_over_leaves_nothing_in_memory()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        var traces = new ObjectTraces();
        // Practise plays the match and records its objects while it runs. Only traces may refer to
        // them afterwards, or the check for leftovers would fail.
        Practise(ann, traces);

        // The last timers of a match, such as the one that brings back a guard, run out after 20 seconds of the game's time. On a busy machine, it runs slower than the clock.
        var end = ann.Runtime.Time.Now + 22;
        ann.Until(() => ann.Runtime.Time.Now > end);
        traces.AssertGone(ann.Runtime);
        traces.AssertNoneIsCalledAfterItsEnd(ann.Runtime);
    }

    [Fact]
    public void Whoever_gives_up_is_home_again_from_everywhere()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        var before = ann.Account.Player.Data.Clone();
        ann.Play();
        // This short moment is meant to catch the search while it still goes on. The three parts
        // of the test give up during the search, in the lobby and in the running match.
        ann.Wait(0.05);
        Assert.IsType<MatchmakingViewController>(ann.Top);
        ann.GoBack();
        ann.WaitForHome();

        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby });
        ann.GoBack();
        ann.WaitForHome();
        // Neither the cancelled search nor the abandoned lobby may change the player's data, so
        // one comparison covers both.
        Assert.Equal(before, ann.Account.Player.Data);

        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        // In a running match, going back does not leave at once: the gameplay screen stays, and
        // the player has to leave explicitly. The opponents are still alive then, so the rank is
        // worse than first.
        ann.GoBack();
        Assert.IsType<GameplayViewController>(ann.Top);
        Assert.True(ann.LeaveMatch().Match.RankPosition > 1);
    }

    [Fact]
    public void A_match_server_that_dies_costs_one_message()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        LoseMatch(ann);
        // Closing the message about the lost connection sends the client on a new attempt to get
        // back into the match.
        ann.GoBack();

        // The account server still believes in that match, but its match server is dead.
        ann.Until(() => ann.Top is MatchmakingViewController);
        ann.WaitForHome();
        ann.Until(() => ann.Runtime.Scenes.FindAll<Text>().Any(static text => text.Value == Localize("match_gone")));
        // If a second message followed, it would appear within this second and the player would no
        // longer count as at home.
        ann.Wait(1);
        Assert.True(ann.IsAtHome);
    }

    /// <summary>Here the server stands still. A firewall that lets only the account server through does the same.</summary>
    [Fact]
    public void Whoever_reaches_no_match_server_reads_so_and_is_home_again()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var server = new ServerProgram(Accounts);
        ann.Play();
        ann.Until(static () => Runtime.Current.Scenes.FindAll<Text>().Any(static text => text.Value == Localize("match_unreachable")));
        ann.GoBack();
        ann.WaitForHome();
    }

    [Fact]
    public void A_game_that_starts_anew_does_not_wait_until_somebody_has_read_why_his_match_is_over()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        LoseMatch(ann);
        // The message about the lost match is still open here. The test passes if the restart gets
        // through without anybody closing it.
        ann.Restart();
    }

    /// <summary>The game then searches for another match, with a request that once waited for ever: the connection was not renewed during a match.</summary>
    [Fact]
    public void Whoever_loses_his_lobby_after_the_account_server_reads_why_or_gets_another_match()
    {
        // The inherited account server makes way for a public one on a free port. Clients and
        // match servers of this test must therefore be given accounts and not Accounts.
        Accounts.Dispose();
        using var accounts = new AccountHost(RoleOptions.Read(["--port", $"{FreePort.Find()}"], hasHost: false)!, isPublic: true);
        using var ann = new PlayerProgram(accounts, hostsMatches: false);
        using var server = new ServerProgram(accounts);
        var announcements = new Announcements(Folder);
        ann.Play();
        AwaitLobby();

        // Three rounds follow. In the first, another device takes the account, and the player
        // reads so and gets a lobby again. In the second, the server announces a rest and
        // withdraws it, so another lobby follows. In the third, the rest stays in force, and the
        // player reads the notice about maintenance.
        ann.Wait(() => LogInElsewhere(ann, accounts), server);
        LoseLobby();
        ReadOfOtherDevice(ann, server);
        AwaitLobby();

        Rest(seconds: 3600);
        Rest(seconds: 0);
        LoseLobby();
        AwaitLobby();

        Rest(seconds: 3600);
        LoseLobby();
        ann.Until(static () => Cover is NoticeViewController { Notice: MaintenanceNotice }, server);

        void AwaitLobby() => ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby } && Runtime.Current.Get<MainPlayerHolder>().Behaviour.Exists(), server);

        // The order is the point of the test: the match is cut only after the client has noticed
        // the loss of the account server, so it cannot ask that server at once what to do.
        void LoseLobby()
        {
            ann.Until(static () => !Runtime.Current.Get<IMetagameClient>().IsConnected, server);
            server.Cut();
            ann.Until(static () => !GameCore.Enabled, server);
        }

        void Rest(int seconds)
        {
            // With 3600, the rest ends an hour from the client's present time; with 0, the
            // announcement is withdrawn.
            announcements.Write(new Announcement(RestsUntil: seconds == 0 ? 0 : ann.Runtime.Time.UtcNow.TotalSeconds() + seconds));
            // This is real time, not the game's: the account server gets a little more than a
            // second to notice the announcement before the client talks to it.
            Thread.Sleep(1100);
            // Only a rest that begins needs a request from the client. When the rest is withdrawn,
            // the connection is already down.
            if (seconds > 0)
                ann.Wait(() => Runtime.Current.Get<IMetagameClient>().HealthCheck().OrCanceled(), server);
        }
    }

    /// <summary>The first device once searched for another match, and the player lost the one that went on.</summary>
    [Fact]
    public void Whoever_changes_the_device_in_the_lobby_and_back_plays_one_match()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var server = new ServerProgram(Accounts);
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby } && Runtime.Current.Get<MainPlayerHolder>().Behaviour.Exists(), server);
        // The ID is kept to show at the end that the server still runs this match and the player
        // has not been given a new one.
        var match = server.MatchId;
        ann.Wait(() => LogInElsewhere(ann, Accounts), server);
        ann.Until(static () => !Runtime.Current.Get<IMetagameClient>().IsConnected, server);
        server.Cut();
        // The match begins while neither device plays in it. The account server has to know that
        // before the player taps, so that his return leads into a match that has started.
        server.StartMatch();
        ann.Until(() => Do(transaction => transaction.Shared<Matchmaking>().Find(match)!.HasStarted), server);
        ReadOfOtherDevice(ann, server);
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running }, server);
        Assert.Equal(match, server.MatchId);
    }

    [Fact]
    public void Whoever_finds_a_match_at_another_device_and_comes_back_plays_it()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var server = new ServerProgram(Accounts);
        var id = ann.Account.Player.Data.Id;
        // The login elsewhere ends the first device's session. The search below goes out over that
        // second connection, so the first client knows nothing of the match.
        var elsewhere = ann.Wait(() => LogInElsewhere(ann, Accounts), server);
        ann.Wait(() => IMatchmaking.Over(elsewhere).FindMatch(new FindMatchArgs { GameMode = "solo" }), server);
        // The player may tap "Try again" only when the account server knows the match, or there
        // would be nothing yet to come back to.
        ann.Until(() => Do(transaction => transaction.Shared<Matchmaking>().FindMatchToReturnTo(id)) != null, server);
        ReadOfOtherDevice(ann, server);
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, server);
    }

    [Fact]
    public void Whoever_loses_the_line_again_on_the_way_back_comes_back_later()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var server = new ServerProgram(Accounts);
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, server);
        server.StartMatch();
        ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Running }, server);
        server.Cut();
        // The client is now on its way back: the screen of the search is shown while the game core
        // is already enabled again.
        ann.Until(() => ann.Top is MatchmakingViewController && GameCore.Enabled, server);

        // Neither the match nor the accounts answer.
        var line = ann.Runtime.Get<IMetagameDialer>();
        // Every new connection fails from now on, so the return that has just begun cannot be
        // completed.
        ann.Runtime.Set<IMetagameDialer>(new LocalDialer(static _ => throw new IOException("no line")));
        // The client has to give up visibly, at home or with a message, before the line is
        // restored. Otherwise the test would show only a short interruption.
        ann.Until(() => ann.IsAtHome || ann.Top is GenericPopupViewController);
        ann.Runtime.Set(line);
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running }, server);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_loses_his_connection_goes_back_into_his_match(bool isRunning)
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);

        // The running match began on a festival, which is over by now.
        using var server = new ServerProgram(Accounts, clock: isRunning ? new OtherDay { Start = new DateTime(2030, 1, 6, 23, 0, 0, DateTimeKind.Utc) } : null);
        // The names of all loaded scenes are collected from the start, and later reduced to the
        // arenas to see which ones were loaded, and how often.
        var arenas = new List<string>();
        ann.Runtime.Scenes.Loaded += scene => arenas.Add(scene.Name);
        var reports = new Reports();
        ann.Runtime.Get<GameAnalytics>().AddLogger(reports);
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, server);
        if (isRunning)
        {
            server.StartMatch();
            ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Running }, server);
        }

        // This is the first loss. In the lobby the client may return without a message, while in a
        // running match the player is told first.
        server.Cut();
        if (isRunning)
            ann.Until(() => ann.Top is GenericPopupViewController, server);

        // The client reconnects without a tap.
        ann.Until(() => ann.Top is MatchmakingViewController && GameCore.Enabled, server);

        // The player's machine is slow, not the server.
        if (isRunning)
            ann.Hang(seconds: 5);

        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby or MatchState.Running }, server);
        Assert.IsType<GameplayViewController>(ann.Top);

        // The other device takes the match over. This one would otherwise take it back at once, and so on.
        if (isRunning)
        {
            var elsewhere = ann.Wait(() => LogInElsewhere(ann, Accounts), server);
            // The second login breaks the connection to the accounts, and this cut breaks the one
            // to the match, so the first device has lost both.
            server.Cut();
            ann.Until(static () => Cover is GenericPopupViewController, server);
            ann.Wait(2);
            // After two seconds, the other device must still hold the account. Only the player's
            // tap on the first device may take it back, which the last wait of this block
            // confirms.
            Assert.False(elsewhere.Ended.IsCompleted);
            ReadOfOtherDevice(ann, server);
            ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running }, server);
            ann.Until(() => elsewhere.Ended.IsCompleted, server);
        }

        // The client loads the day's arena in advance, and on a return only the one that the server names.
        arenas.RemoveAll(static name => !name.StartsWith("Island", StringComparison.Ordinal));
        // The first Island is the arena loaded in advance. In the lobby case, a second one follows
        // on the return. The running match takes place in the New Year arena, which is loaded
        // three times: on entry, after the cut, and after the change of devices.
        Assert.Equal(isRunning ? ["Island", "IslandAtNewYear", "IslandAtNewYear", "IslandAtNewYear"] : ["Island", "Island"], arenas);

        // A player who falls meanwhile comes back to watch the others, and the results follow when the connection breaks again.
        if (isRunning)
        {
            var id = ann.Account.Player.Data.Id;
            server.Cut();
            ann.Until(() => ann.Top is GenericPopupViewController, server);
            // The player falls while his client is away. It can learn of the result only by coming
            // back, which the next wait checks.
            server.Kill(id);
            ann.Until(static () => Runtime.Current.Find<MatchExit>()?.Result.Value != null, server);
            Assert.Equal(Do(transaction => transaction.Find(id)!.Account.Player.Data.Trophies), ann.Account.Player.Data.Trophies);
            // The client already has the result, so this loss must lead to the summary and not to
            // another attempt to return.
            server.Cut();
            ann.Until(() => ann.Top is SummaryScreenViewController, server);
            Assert.NotEmpty(((SummaryScreenViewController)ann.Top!).Model.BeatenBy);

            // A player who has seen the results is not sent back to watch.
            ann.Until(() => Do(transaction => transaction.Shared<Matchmaking>().FindMatchToReturnTo(id)) != null, server);
            // The account server still offers the match at this point, so a client that only
            // followed that offer would go back and watch. Beginning anew must not do that.
            ann.BeginAnew();
        }

        // The reports contain one search for a match and one exit, in spite of the further connections.
        string[] connected = ["ConnectingRoom", "ConnectedInRoom"], again = ["DisconnectedRoom", .. connected], left = ["ExitSpectate", "GameplayInterface_MatchSummary"];
        // The running case has four cuts but only three returns. So the pair of connection events
        // appears four times, counting the first entry, and the loss also appears four times, the
        // last of them followed by the exit. The lobby case has one cut and one return.
        string[] told = ["PlayButtonAttempt", .. connected, .. again, .. isRunning ? [.. again, .. again, again[0], .. left] : Array.Empty<string>()];
        // The two events of the exit are kept in the lobby case as well, where none is expected,
        // so a wrongly reported exit would fail the comparison.
        Assert.Equal(told, reports.Names.Where(name => told.Contains(name) || left.Contains(name)));
        string[] begun = ["PlayButton", "RefereeStartClient", "StartMatch"];
        // Returning must not count as playing again, so the events that begin a match appear once
        // in spite of all connections.
        if (isRunning)
            Assert.Equal(begun, reports.Names.Where(begun.Contains));
    }

    /// <summary>A method of its own, because local variables of the test would keep the match in memory.</summary>
    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    private static void Practise(PlayerProgram ann, ObjectTraces traces)
    {
        ann.Play(new MatchWish { Practice = GameModeType.Solo });
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running });
        ann.Wait(15);
        // The traces are taken in the middle of the match, since its objects have to exist to be
        // recorded. The fifteen seconds before let the match create more than its first objects.
        traces.Take(ann.Runtime);
        using (ann.Runtime.Enter())
            Runtime.Current.Get<MatchExit>().Leave();

        ann.WaitForHome();
    }

    /// <summary>The result reaches the account server before the player is back in the match, or when the player is at home since the match could not be rejoined.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_match_that_ends_without_the_player_counts_once_at_home(bool comesBack)
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var server = new ServerProgram(Accounts);
        var id = ann.Account.Player.Data.Id;
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, server);
        server.StartMatch();
        ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Running }, server);
        server.Cut();
        ann.Until(() => ann.Top is GenericPopupViewController, server);
        // The client is now trying to return, and the branches part here. To come back, it needs
        // the server to go on running.
        ann.Until(() => ann.Top is MatchmakingViewController, server);
        if (!comesBack)
        {
            // The match server does not answer.
            ann.WaitForHome();
            // The server is left out of this wait and the one before, so the attempt to return
            // gets no answer, and the client settles at home before the match ends.
            ann.Wait(6);
        }

        // This is the state on the account server before the match is decided. Any change to it
        // then shows that the result has been entered.
        var before = Read();
        server.KillBots();
        // Only the match server is advanced here, so the result reaches the accounts while the
        // client stands still. If nothing changes within a minute, the test fails instead of
        // waiting on.
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                server.Step();
                return Read() != before;
            },
            TimeSpan.FromMinutes(1)));
        if (comesBack)
        {
            // The client still gets the result of a match that was decided without it, and the
            // player goes through the usual summary.
            ann.Until(static () => Runtime.Current.Find<MatchExit>()?.Result.Value != null, server);
            ann.LeaveMatch(server);
            ann.Press("ExitGamePlay");
        }

        ann.Until(() => ann.IsAtHome, server);
        ann.Wait(3);
        // Three seconds at home leave time for a late second booking. The client must show the
        // same trophies, gold and chest units as the account server.
        Assert.Equal(Read(), Describe(ann.Account));

        string Read() => Do(transaction => Describe(transaction.Find(id)!.Account));

        static string Describe(PlayerAccount account) => $"{account.Player.Data.Trophies} {account.Player.Data.Gold} {account.Chests.Data.MatchChestUnits}";
    }

    /// <summary>Without this rule, a modified client could play in several matches at once.</summary>
    [Fact]
    public void Whoever_looks_for_another_match_leaves_his_own()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var first = new ServerProgram(Accounts);
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, first);
        first.StartMatch();
        ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Running }, first);
        // The ID of the match that the player is about to abandon, for the comparison with the new
        // one.
        var left = first.MatchId;

        // The first server has no players left then, so it may also host the new match.
        using var second = new ServerProgram(Accounts);
        DataMatchInfo? match = null;
        // The search runs on its own while the wait below advances the client and both servers,
        // which it needs to be answered. It passes its find on through match.
        Search().Forget();
        // A new match alone is not enough: the first server must also have lost its player, which
        // shows that he is not in two matches at once.
        ann.Until(() => match != null && first.Players == 0, first, second);
        Assert.NotEqual(left, match!.MatchId);

        async Task Search()
        {
            using var _ = ann.Runtime.Enter();
            while (match == null)
            {
                try
                {
                    match = await ann.Runtime.Get<MatchmakingClient>().FindMatch("solo");
                }
                catch (RequestException)
                {
                    // On a busy machine, the search may need several attempts.
                }
            }
        }
    }

    [Fact]
    public void Who_leaves_a_lobby_gets_into_the_next_match()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var first = new ServerProgram(Accounts);
        using var second = new ServerProgram(Accounts);
        var reports = new Reports();
        ann.Runtime.Get<GameAnalytics>().AddLogger(reports);
        // The first round leaves a lobby behind; the second shows that this does not keep the
        // player out of the next match.
        for (var i = 0; i < 2; i++)
        {
            ann.Play();
            ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, first, second);
            ann.GoBack();
            ann.Until(() => ann.IsAtHome, first, second);
        }

        // A player who leaves has not lost the connection.
        Assert.DoesNotContain("DisconnectedRoom", reports.Names);
    }

    [Fact]
    public void Friends_enter_one_match_together_and_come_back_together()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var bob = new PlayerProgram(Accounts, hostsMatches: false);
        PlayerProgram[] friends = [ann, bob];
        // Unlocking ends with a restart of the client, so it has to come before the logger is
        // added.
        foreach (var friend in friends)
            Unlock(friend);

        var reports = new Reports();
        ann.Runtime.Get<GameAnalytics>().AddLogger(reports);
        using var server = new ServerProgram(Accounts);
        // The friend is passed along in each step, so that his client keeps running and hears of
        // changes to the team.
        var team = ann.Wait(static () => Runtime.Current.Get<MetagameTeamClient>().CreateTeam(GameModeType.Trio), bob);
        bob.Wait(() => Teams.Join(new JoinTeamArgs { TeamId = team.Id }), ann);
        bob.Wait(static () => Runtime.Current.Get<MetagameTeamClient>().SendReady(), ann);
        // Ann is the last to get ready, and with that the team's search begins. Both clients then
        // have to reach the lobby without pressing the play button.
        ann.Wait(static () => Runtime.Current.Get<MetagameTeamClient>().SendReady(), bob);
        foreach (var (friend, other) in (ReadOnlySpan<(PlayerProgram, PlayerProgram)>)[(ann, bob), (bob, ann)])
            friend.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby } && Runtime.Current.Get<MainPlayerHolder>().Behaviour.Exists(), other, server);

        // The lobby shows the players of the own team.
        ann.Until(() => friends.All(static friend => friend.Runtime.Scenes.FindFirst<LandingView>()!.Mates is { Count: > 1 } mates && mates.Count(static mate => mate.IsOwn) == 1), bob, server);
        // Equal team IDs in the match show that the two play together and did not merely land in
        // the same lobby.
        Assert.Single(friends.Select(static friend => friend.Runtime.Get<MainPlayerHolder>().Behaviour!.Profile!.TeamId).Distinct());
        foreach (var friend in friends)
        {
            friend.GoBack();
            friend.Until(() => friend.Runtime.Get<Menus>().IsAtHome, ann, bob, server);
        }

        // Leaving the lobby must not break up the team, so both clients still have to see two
        // members.
        ann.Until(() => friends.All(static friend => friend.Runtime.Get<MetagameTeamCache>().ActualTeam.Size == 2), bob);

        // No team of somebody else was disbanded.
        Assert.DoesNotContain("GameModeChange", reports.Names);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_lost_the_line_when_the_team_found_a_match_follows_the_others_until_it_begins(bool isInTime)
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var bob = new PlayerProgram(Accounts, hostsMatches: false);
        Unlock(ann);
        Unlock(bob);
        using var server = new ServerProgram(Accounts);
        var team = ann.Wait(static () => Runtime.Current.Get<MetagameTeamClient>().CreateTeam(GameModeType.Trio), bob);
        bob.Wait(() => Teams.Join(new JoinTeamArgs { TeamId = team.Id }), ann);

        // Bob is ready before his line fails. His client must have received that state, because
        // the next step stops further news of the team.
        bob.Wait(static () => Runtime.Current.Get<MetagameTeamClient>().SendReady(), ann);
        bob.Until(static () => Runtime.Current.Get<MetagameCacheCollection>().TeamCache.IsPlayerReady, ann);

        // The line falls silent.
        bob.Runtime.Get<IMetagameClient>().Unsubscribe(ITeams.Updated);
        // Without these two subscriptions, Bob's client hears neither that Ann is ready nor that a
        // match was found, although his connection stays open.
        bob.Runtime.Get<IMetagameClient>().Unsubscribe(IMatchmaking.FoundForTeam);
        ann.Wait(static () => Runtime.Current.Get<MetagameTeamClient>().SendReady(), bob);
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, bob, server);
        bob.Until(() => bob.IsAtHome, ann, server);
        if (!isInTime)
        {
            // For the late case, the account server has to know that the match has started before
            // Bob connects again, or he might still be let into the lobby.
            server.StartMatch();
            ann.Until(() => Do(transaction => transaction.Shared<Matchmaking>().Find(server.MatchId)!.HasStarted), bob, server);
        }

        // Losing the line makes the client connect anew, and only then can it find out about the
        // match that it missed.
        bob.LoseLine();
        if (isInTime)
            bob.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, ann, server);
        else
        {
            // Two seconds give the client the chance to follow into the match by mistake. Bob's
            // runtime is entered before the check because GameCore depends on the current runtime,
            // and Ann's is in a match.
            bob.Wait(2);
            using var _ = bob.Runtime.Enter();
            Assert.False(GameCore.Enabled);
        }
    }

    [Fact]
    public void Results_name_the_friend_who_has_come_along_but_not_the_one_who_left_the_lobby()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var bob = new PlayerProgram(Accounts, hostsMatches: false);
        using var cleo = new PlayerProgram(Accounts, hostsMatches: false);
        PlayerProgram[] friends = [ann, bob, cleo];
        foreach (var friend in friends)
            Unlock(friend);

        using var server = new ServerProgram(Accounts);
        // Three clients and a server have to advance together, so the same list is passed to every
        // wait.
        IProgram[] all = [.. friends, server];
        var team = ann.Wait(static () => Runtime.Current.Get<MetagameTeamClient>().CreateTeam(GameModeType.Trio), all);
        foreach (var friend in friends[1..])
            friend.Wait(() => Teams.Join(new JoinTeamArgs { TeamId = team.Id }), all);

        foreach (var friend in friends)
            friend.Wait(static () => Runtime.Current.Get<MetagameTeamClient>().SendReady(), all);

        foreach (var friend in friends)
            friend.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby } && Runtime.Current.Get<MainPlayerHolder>().Behaviour.Exists(), all);

        // Bob leaves while the match is still in the lobby, and it starts only once he is home. He
        // belongs to the team but took no part in the match.
        bob.GoBack();
        bob.Until(() => bob.Runtime.Get<Menus>().IsAtHome, all);
        server.StartMatch();
        ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Running }, all);
        // Ann's result names only Cleo, while the team itself still has all three members.
        Assert.Equal([cleo.Account.Player.Data.Name], ann.LeaveMatch(all).Mates);
        Assert.Equal(3, ann.Runtime.Get<MetagameTeamCache>().ActualTeam.Size);
    }

    /// <summary>Plays on a match server that dies, until the client shows a message about it.</summary>
    private void LoseMatch(PlayerProgram player)
    {
        // The block ends the server while the player is in the running match, which is the loss
        // that the tests need. The wait after it has no server to advance.
        using (var server = new ServerProgram(Accounts))
        {
            player.Play();
            player.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, server);
            server.StartMatch();
            player.Until(static () => GameCore.MatchReferee is { State: MatchState.Running }, server);
        }

        player.Until(() => player.Top is GenericPopupViewController);
    }

    /// <summary>Logs the player in on a second device, which logs the first one out.</summary>
    private static async Task<ClientConnection> LogInElsewhere(PlayerProgram player, AccountHost accounts)
    {
        // A bare connection with the player's own access token stands in for a whole second
        // client. It is returned open, so callers can send requests over it or watch when it ends.
        var elsewhere = await ClientConnection.Open(await accounts.Dial("", ConnectionSockets.Port, CancellationToken.None));
        await ILogin.Over(elsewhere).Authenticate(new AuthenticatePlayerArgs { AccessToken = player.Runtime.Get<Player>().AccessToken });
        return elsewhere;
    }

    /// <summary>Waits until the player reads that another device uses the account, and taps "Try again".</summary>
    private static void ReadOfOtherDevice(PlayerProgram player, ServerProgram server)
    {
        // The text is compared as well, because other messages use the same kind of popup and the
        // tap must not confirm one of those.
        player.Until(static () => Cover is GenericPopupViewController { Description: var text } && text == Localize("error_plays_elsewhere"), server);
        using var _ = player.Runtime.Enter();
        PlayerProgram.Press(Cover!, "PressRight");
    }

    /// <summary>Gives the player enough trophies, by the result of a match, to play in teams.</summary>
    private void Unlock(PlayerProgram player)
    {
        // The test plays the match server itself: it offers a room, lets the player find it,
        // starts the match and reports his exit with 900 more trophies. The room has to be offered
        // before the search. The player's ID serves as the ID of the match, so several players can
        // be unlocked without a clash. The restart at the end lets the client load the new state.
        var (room, id) = (Accounts.CreateCluster(), player.Account.Player.Data.Id);
        player.Wait(() => IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = id } }));
        player.Wait(() => player.Runtime.Get<MatchmakingClient>().FindMatch("solo"));
        player.Wait(() => IMatchRemote.Over(room).StartMatch(new StartMatchArgs { MatchId = id }));
        player.Wait(() => IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { PlayerID = id, MatchID = id, Char = player.Account.Inventory.Data.SelectedCharId, ScoreDelta = 900 }));
        player.Restart();
    }

    private sealed class Reports : IAnalyticsLogger
    {
        /// <summary>
        /// The names are in the order in which the events were logged, on which the comparisons
        /// with expected lists rely.
        /// </summary>
        public List<string> Names { get; } = [];

        /// <remarks>Leaves out the events that the rules of live-ops report about themselves.</remarks>
        public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool oneTime)
        {
            if (!eventId.StartsWith("ra:", StringComparison.Ordinal))
                Names.Add(eventId);
        }
    }
}
