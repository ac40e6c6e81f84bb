using System.Numerics;
using Engine.Ui;
using Game.Account.Bans;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Teams;
using Game.Account.Tutorials;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Teams;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Leagues;
using Game.Screens.Matches;
using Game.Screens.Modes;
using Game.Screens.Navigation;
using Game.Screens.Rating;
using Game.Screens.Settings;
using Game.Screens.Shop;
using Game.Screens.Teams;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;
using Protos;
using Team = Protos.Team;
using TeamMember = Protos.TeamMember;

namespace Game.Screens.Tests.Home;

public sealed class HomeTests : ScreenTest
{
    [Fact]
    public void Whoever_is_ready_stays_where_he_is()
    {
        Open<MainMenuController>();
        See("Bo", "M6H3V");

        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.Ready, TeamMemberStatus.NotReady));
        Tap("Trio");
        On<MainMenuController>();
        See("You're ready: cancel that first");
        Assert.Equal((0.5f, 0.5f), (AlphaOf("league"), AlphaOf("panels")));
        Tap("tab");
        Tap("bank");
        On<MainMenuController>();
        GoBack();

        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.NotReady));
        Wait(0.1);
        Assert.Equal((1, 1), (AlphaOf("league"), AlphaOf("panels")));
        Tap("Trio");
        On<GameModesViewController>();

        float AlphaOf(string element) => Find<RectTransform>(element).GetComponent<CanvasGroup>()!.Alpha;
    }

    [Fact]
    public void Whoever_taps_on_at_ready_is_ready()
    {
        AnswerWith("metagame.teamHandler.setStatusReady", TeamMemberStatus.Ready);
        AnswerWith("metagame.teamHandler.setStatusNotReady", TeamMemberStatus.NotReady);
        Open<MainMenuController>();
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.NotReady));
        TapOn("Ready!");
        See("Never mind");
        Tap("Never mind");
        See("Ready!");

        void AnswerWith(string route, TeamMemberStatus status) => Answer(route, _ =>
        {
            Hear(ITeams.Updated, TeamOf(status, TeamMemberStatus.NotReady));
            return new DefaultAnswer();
        });
    }

    [Fact]
    public void The_reward_that_waits_beside_the_league_leads_to_the_road()
    {
        Open<MainMenuController>();
        Account.Player.Data.TrophyRoadClaimed = 0;
        Account.Player.Touch();
        Wait(0.1);
        Tap("prize");
        On<ProgressionViewController>();
    }

    [Fact]
    public void The_animal_has_its_voice_before_any_match()
    {
        var audio = Runtime.Get<AudioSystem>();
        Assert.Equal(0u, audio.Post("FoxCall"));
        Open<MainMenuController>();
        Assert.True(Comes(() => audio.Post("FoxCall") != 0));

        // Behind another screen, the animal is not heard.
        var voice = Runtime.Scenes.FindFirst<CharacterAnimationSoundController>()!;
        var wireframe = Runtime.Get<SceneWireframe>();
        wireframe.PresentLoadingView("connection");
        Wait(0.1);
        Assert.False(voice.IsLobbyEnabled);
        wireframe.DismissLoading("connection");
        Wait(3);
        Assert.True(voice.IsLobbyEnabled);
        Tap("profile");
        Assert.False(voice.IsLobbyEnabled);
    }

    [Fact]
    public void An_empty_place_for_chests_opens_nothing()
    {
        Account.Chests.Data.MatchChests.Clear();
        Account.Chests.Data.MatchChests.Add(new DataChest());
        Account.Chests.Touch();
        Open<MainMenuController>(Account);
        Tap("chest0");
        On<MainMenuController>();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tap_beside_a_chest_closes_it_and_leads_on_once_it_unlocks_but_a_swipe_does_not(bool isSwipe)
    {
        Answer("metagame.chestHandler.startUnlocking", static _ => new DefaultAnswer());
        Open<MainMenuController>();
        Account.Chests.Data.MatchChests.Clear();
        Account.Chests.Data.MatchChests.Add(new DataChest { Type = "chest_1", League = 1 });
        Account.Chests.Touch();
        Wait(0.1);
        var (finger, animals) = (new Finger(Runtime), Find<RectTransform>("animals"));
        Tap("chest0");
        On<ChestPopupViewController>();
        finger.Tap(animals);
        Wait(1);
        On<MainMenuController>();

        Tap("chest0");
        Tap("unlock");
        On<ChestPopupViewController>();
        finger.Drag(animals, Vector2.Zero, new Vector2(0, isSwipe ? 20 : 5));
        if (isSwipe)
            Wait(1);
        else
            WaitFor<SelectionMenuController>();

        Assert.Equal(isSwipe, Top is MainMenuController);
    }

    [Fact]
    public void Mates_come_and_go()
    {
        Open<MainMenuController>();
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.Ready, TeamMemberStatus.Invited));
        See("Bo", "Cy", "Invited");
        Assert.False(Shows("invite"));
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.Ready, TeamMemberStatus.NotReady));
        Wait(0.5);
        See("Cy has joined your team");

        // The player comes home from a match, and has read that already.
        Wait(2);
        Runtime.Get<MatchEntry>().GoHome();
        Wait(1);
        Hear(ITeams.CharacterChanged, new ChangeCharPush { PlayerId = "cy", NewChar = new DataCharacter { Id = "lion" } });
        Wait(0.5);
        Assert.DoesNotContain("Cy has joined your team", Texts);

        // A mate who leaves during a match is missed after it. One message does not cover another, and who comes for a moment only is not mentioned.
        Runtime.Get<PlayerPreferencesVolatile>().InGameplay = true;
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        Runtime.Get<MatchEntry>().GoHome();
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.Ready));
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        foreach (var news in new[] { "Bo has left your team", "Cy has left your team" })
        {
            Wait(1);
            Assert.Equal(news, Assert.Single(Texts, static text => text.EndsWith("your team", StringComparison.Ordinal)));
            Wait(1);
        }

        Wait(1);
        Assert.DoesNotContain(Texts, static text => text.EndsWith("your team", StringComparison.Ordinal));
        See("Battle!");
        Assert.DoesNotContain("Bo", Texts);
        Tap("invite");
        On<TeamUpSidebarViewController>();
        Tap("join");
        On<EnterTeamCodeViewController>();

        // Another player joins while the popup for a code is still open.
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.NotReady));
        Wait(1);
        On<MainMenuController>();
    }

    [Fact]
    public void The_very_first_chest_shows_itself_before_it_goes_to_its_place()
    {
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.MatchBot1;
        Account.Player.Touch();
        Open<MainMenuController>(Account);
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.MatchBot2;
        Account.Player.Touch();
        Account.Chests.Data.MatchChests.Clear();
        Account.Chests.Data.MatchChests.Add(new DataChest { Type = "chest_1", League = 1, IsNew = true });
        Account.Chests.Touch();
        var largest = 0f;
        for (var i = 0; i < 20; i++)
        {
            Wait(0.05);
            if (Shows("chest0"))
                largest = MathF.Max(largest, Find<RectTransform>("picture").LocalScale.X);
        }

        Assert.True(largest > 2);
    }

    [Fact]
    public void A_team_too_large_for_the_meadow_shows_its_faces()
    {
        Open<MainMenuController>();
        Account.Config.GameModeConfig.UpdateConfig(new ConfigGameMode { Slots = { new GameModeSlot { Key = "deca", GameModes = { new DataGameMode { Key = "deca", TeamSize = 10 } } } } });
        var team = TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.Ready, TeamMemberStatus.Ready);
        team.GameMode = "deca";
        Hear(ITeams.Updated, team);
        Wait(1);
        Assert.Equal((1, 9), (Runtime.Scenes.FindAll<TeamSlot>().Count(), Runtime.Scenes.FindAll<TeamFaceView>().Count()));
        See("Bo", "Cy");
    }

    [Fact]
    public void An_animal_that_this_program_does_not_know_gives_way_to_one_that_it_does()
    {
        CharacterRules.Earn(Account, "cat", 1);
        Account.Inventory.Data.SelectedCharId = "yeti";
        Account.Inventory.Data.Characters.Add(new DataCharacter { Id = "yeti", Amount = 1 });
        Account.Inventory.Touch();
        Open<MainMenuController>(Account);
        Assert.Equal("cat", Account.Inventory.Data.SelectedCharId);
    }

    [Fact]
    public void Friends_who_are_there_are_suggested_for_free_places()
    {
        Answer("metagame.friendHandler.getRelationships", static _ => new GetRelationshipsResponse
        {
            Friends = { new FriendProfile { Id = "cleo", Name = "Cleo", OnlineStatus = OnlineStatus.Online, TeamSize = 1 }, new FriendProfile { Id = "dan", Name = "Dan" } },
        });
        Open<MainMenuController>();
        See("Cleo");

        // Two places are free, and there is only one friend to suggest.
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        Wait(0.5);
        Assert.Single(Texts, static text => text == "Cleo");

        // In a mode for single players, the pale place leads to teams.
        var alone = TeamOf(TeamMemberStatus.NotReady);
        alone.GameMode = "solo";
        Hear(ITeams.Updated, alone);
        Wait(0.5);
        See("Cleo");
    }

    [Fact]
    public void A_new_animal_is_announced_until_the_player_has_seen_it()
    {
        Open<MainMenuController>();
        var (home, before) = ((MainMenuController)Top!, ((MainMenuController)Top!).AnimalNews);
        CharacterRules.Earn(Account, "lion", 1);
        Assert.Equal(before + 1, home.AnimalNews);
        CharacterRules.See(Account, "lion");
        Assert.Equal(before, home.AnimalNews);
    }

    [Fact]
    public void A_team_has_the_room_that_presents_take_otherwise()
    {
        Open<MainMenuController>();
        Assert.False(Shows("ads"));
        Tap("tab");
        Wait(0.5);
        See("TV");
        GoBack();
        Wait(0.5);
        Assert.False(Shows("ads"));
        On<MainMenuController>();

        var alone = TeamOf(TeamMemberStatus.NotReady);
        alone.GameMode = "solo";
        Hear(ITeams.Updated, alone);
        See("TV");
        Assert.False(Shows("tab"));
    }

    [Fact]
    public void A_newcomers_empty_drawer_has_no_tab()
    {
        Open<MainMenuController>();
        var home = (MainMenuController)Top!;
        Account.Subscription.Replace(new Subscription());
        Account.Player.Data.Trophies = Account.Player.Data.MaxTrophies = 84;
        Account.Player.Touch();
        PlayerPreferences.MatchesAtFirstHome = 3;
        foreach (var (matches, hasTab) in ((int, bool)[])[(9, false), (10, true)])
        {
            ComeBack(home, () => PlayerPreferences.NumberOfMatchesPlayed = matches);
            See("Trio");
            Assert.Equal(hasTab, Shows("tab"));
        }
    }

    [Fact]
    public void Whoever_plays_alone_goes_to_a_friend_or_opens_a_team()
    {
        var asked = "";
        Answer("metagame.teamHandler.setGameMode", args =>
        {
            asked = ((SetGameModeArgs)args).GameMode;
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        // It is Wednesday. Only at weekends, there are two modes for teams to choose from.
        Wait(3 * 24 * 60 * 60);
        Open<MainMenuController>();
        Account.Player.Data.TrophyRoadClaimed = 240;
        Account.Player.Touch();
        var alone = TeamOf(TeamMemberStatus.NotReady);
        alone.GameMode = "solo";
        Hear(ITeams.Updated, alone);
        Tap("invite");
        On<TeamUpSidebarViewController>();
        Assert.DoesNotContain("M6H3V", Texts);
        Tap("Open a team");
        On<SelectGameModeViewController>();
        Tap("Duo");
        Wait(1);
        On<TeamUpSidebarViewController>();
        Assert.Equal("duo", asked);
    }

    [Fact]
    public void A_second_tap_on_a_mate_closes_his_menu()
    {
        Open<MainMenuController>();
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.NotReady));
        Wait(1);
        var mate = Runtime.Scenes.FindAll<TeamSlot>().Single(static slot => slot.Place.IsMate).GetComponentInChildren<Character3dView>()!;

        // Players can turn the animal without a menu.
        new Finger(Runtime).Drag(mate, Vector2.Zero, new Vector2(20, 0), new Vector2(40, 0));
        Wait(0.5);
        Assert.False(Shows("remove"));
        foreach (var isOpen in (bool[])[true, false, true])
        {
            new Finger(Runtime).Tap(mate);
            Wait(0.5);
            Assert.Equal(isOpen, Shows("remove"));
        }
    }

    [Fact]
    public void Only_the_leader_sends_somebody_away()
    {
        var removed = "";
        Answer("metagame.teamHandler.removePartyMember", args =>
        {
            removed = ((RemovePartyMemberArgs)args).MemberID;
            return new DefaultAnswer();
        });
        Open<MainMenuController>();
        var team = TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.NotReady);
        var ledByBo = team.Clone();
        ledByBo.Members.Clear();
        ledByBo.Members.Add(team.Members.Reverse());
        Hear(ITeams.Updated, ledByBo);
        TapMate();
        See("Profile");
        Assert.False(Shows("remove"));

        // The tooltip follows the player whom it is about.
        Hear(ITeams.Updated, team);
        Tap("remove");
        See("Remove Bo from your team?");
        Tap("Remove from team");
        Assert.Equal("bo", removed);

        // A player who has not answered yet is not in the team.
        var cancelled = "";
        Answer("metagame.teamHandler.cancelInvite", args =>
        {
            cancelled = ((CancelFriendInvite)args).FriendId;
            return new TeamStatusResponse();
        });
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady, TeamMemberStatus.Invited));
        TapMate();
        Tap("remove");
        See("Cancel your invitation to Bo?");
        Tap("Cancel invitation");
        Assert.Equal("bo", cancelled);

        // He accepts while the leader still reads the question.
        (removed, cancelled) = ("", "");
        TapMate();
        Tap("remove");
        Hear(ITeams.Updated, team);
        Tap("Cancel invitation");
        See("Remove Bo from your team?");
        Assert.Equal(("", ""), (removed, cancelled));

        void TapMate()
        {
            Runtime.Scenes.FindAll<TeamSlot>().Single(static slot => slot.Place.IsMate).GetComponentInChildren<Character3dView>()!.OnClick.Invoke();
            Wait(0.6);
        }
    }

    [Fact]
    public void Who_still_learns_the_game_sees_only_what_he_needs()
    {
        Open<MainMenuController>();
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.MatchBot1;
        Account.Player.Touch();
        Wait(0.1);
        Assert.Equal(["Battle!"], Texts.Intersect(["Battle!", "Trio", "M6H3V", "Open!", "Bo"]));
    }

    [Fact]
    public void Whoever_comes_to_another_league_sees_it_happen()
    {
        Open<MainMenuController>();
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        var home = (MainMenuController)Top!;
        Account.Player.Data.Trophies = Account.Player.Data.MaxTrophies = 95;
        Account.Player.Data.League = 1;
        Account.Player.Touch();
        PlayerPreferences.NumberOfMatchesPlayed = 20;
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
        ComeBack(home, () => Runtime.Get<MetagameCacheCollection>().PlayerCache.UpdateTrophiesAndLeague(10));

        // The won trophies are still being added.
        See("95");

        // Players can turn the pages meanwhile.
        var pages = WaitFor<ProgressionViewController>().Tabs;
        pages[ProgressionTabType.Mastery].IsSelected = true;
        Wait(0.1);
        pages[ProgressionTabType.Leagues].IsSelected = true;
        WaitFor<LeagueCelebrationViewController>();
        See("League 2");
        Wait(3);
        See("Animals of this league");
        Assert.Single(Runtime.Scenes.FindAll<LeagueCelebrationView>());

        // If the game is closed now, the celebration comes again next time.
        Assert.True(Runtime.Get<MetagameCacheCollection>().PlayerCache.HasReachedNewLeague());

        // It closes by itself. A tap that comes a moment too late does not open what lies behind it.
        Assert.True(Comes(() => Top is ProgressionViewController));
        Assert.False(Runtime.Get<EventSystem>().Enabled);
        Wait(1);
        On<ProgressionViewController>();
        See("105");
        Account.Player.Data.Ban = new Ban { Action = "notify", NotificationType = NoticeKinds.SelfHarm };
        Account.Player.Touch();
        GoBack();

        // Nobody is asked how he likes the game while somebody worries about him.
        See(Localize("selfharm_notification_hotline"));
        GoBack();
        Wait(1);
        Tap("road");
        On<ProgressionViewController>();
        GoBack();

        // After a new league the player is asked for a rating.
        On<RatingViewController>();
        GoBack();
        Tap("Shop");
        On<ShopViewController>();
        Assert.Equal(0, Runtime.Get<MetagameCacheCollection>().PlayerCache.TrophiesDelta);
        Assert.False(Runtime.Get<MetagameCacheCollection>().PlayerCache.HasReachedNewLeague());
    }

    [Fact]
    public void Who_still_learns_the_game_does_not_get_lost_in_the_shop()
    {
        Open<MainMenuController>();
        Account.Chests.Data.MatchChests.Clear();
        Account.Chests.Data.MatchChests.Add(new DataChest { Type = "chest_1", League = 1, UnlockTimestamp = (ulong)PlayerPreferences.CurrentTime() + 4000 });
        Account.Chests.Touch();
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.MatchBot2;
        Account.Player.Touch();
        Wait(1);
        Tap("gold");
        On<MainMenuController>();

        // Players who cannot read the language have to find another one.
        Tap("settings");
        On<SettingsViewController>();
    }

    /// <summary>Also the mark of the season's best stays where it was until they arrive.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(63)]
    [InlineData(80)]
    public void The_road_fills_while_trophies_arrive(uint best)
    {
        Open<MainMenuController>();
        var player = Account.Player.Data;
        player.Trophies = 60;
        player.MaxTrophies = player.SeasonMaxTrophies = best;
        player.League = 1;
        Account.Player.Touch();
        PlayerPreferences.NumberOfMatchesPlayed = 20;
        Wait(0.1);
        var before = Find<MasteryProgressBar>("bar").MaxValue;
        ComeBack((MainMenuController)Top!, () => Runtime.Get<MetagameCacheCollection>().PlayerCache.UpdateTrophiesAndLeague(5));
        var road = Find<MasteryProgressBar>("bar");
        Assert.Equal(before, road.MaxValue);
        var shown = new List<float>();
        for (var i = 0; i < 200; i++)
        {
            shown.Add(road.Value);
            Wait(0.02);
        }

        Assert.True(shown.Distinct().Count() > 5, string.Join(' ', shown.Distinct()));
        Assert.Equal(shown.Order(), shown);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(14, true)]
    public void Who_comes_back_after_hours_is_greeted_with_what_waits_for_him(int hours, bool isGreeted)
    {
        Open<MainMenuController>();
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        Wait(1);
        Assert.Null(Greeting);
        ComeBack((MainMenuController)Top!, () => Wait(hours * 3600));
        Wait(1);
        Assert.Equal(isGreeted, Greeting != null);
        Assert.True(CanTap("battle"));
        if (!isGreeted)
            return;

        // Each day, the lion has something else to say, also when there is more to tell than before.
        var missions = Account.Missions.Data.Missions.ToArray();
        Account.Missions.Data.Missions.Clear();
        for (var day = 0; day < 8; day++)
        {
            var last = Greeting;
            if (day == 4)
                Account.Missions.Data.Missions.Add(missions);

            ComeBack((MainMenuController)Top!, () => Wait(24 * 3600));
            Wait(1);
            Assert.NotNull(Greeting);
            Assert.NotEqual(last, Greeting);
        }
    }

    private string? Greeting => Texts.FirstOrDefault(static text => text.StartsWith("Hello again!", StringComparison.Ordinal));

    /// <summary>Card packs wait until a league opens the album. The player hears of the league first.</summary>
    [Fact]
    public void A_new_league_is_celebrated_before_the_packs_that_it_opens()
    {
        Open<MainMenuController>();
        var home = (MainMenuController)Top!;
        (Account.Player.Data.Trophies, Account.Player.Data.MaxTrophies, Account.Player.Data.League) = (595, 595, 3);
        Account.Player.Touch();
        Account.Get<UnopenedPacks>().Replace(new UnopenedPacks { Packs = { new Reward { Category = RewardCategory.Pack, Type = "1", Amount = 1 } } });
        ComeBack(home, () => Runtime.Get<MetagameCacheCollection>().PlayerCache.UpdateTrophiesAndLeague(10));
        WaitFor<ProgressionViewController>();
    }

    [Fact]
    public void A_league_whose_pictures_are_still_to_come_is_celebrated_later()
    {
        Runtime.Set<IAssetSystem>(new SlowDownloads());
        Open<MainMenuController>();
        var home = (MainMenuController)Top!;
        Account.Player.Data.Trophies = Account.Player.Data.MaxTrophies = 95;
        Account.Player.Data.League = 1;
        Account.Player.Touch();
        ComeBack(home, () => Runtime.Get<MetagameCacheCollection>().PlayerCache.UpdateTrophiesAndLeague(10));
        WaitFor<ProgressionViewController>();
        Wait(4);
        On<ProgressionViewController>();
        Assert.True(Runtime.Get<MetagameCacheCollection>().PlayerCache.HasReachedNewLeague());

        // The road does not open by itself a second time, and the player can go on.
        GoBack();
        ComeBack(home, static () => { });
        Wait(3);
        Tap("Shop");
        On<ShopViewController>();
    }

    [Fact]
    public void Nobody_meets_in_a_match_what_his_machine_still_lacks()
    {
        var downloads = new SlowDownloads();
        Runtime.Set<IAssetSystem>(downloads);
        Open<MainMenuController>();
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        Tap("Battle!");
        See("Something new is on its way!");
        Tap("OK");

        // Beginners' matches use only animals that belong to the program, so that they need no downloads.
        Account.Player.Data.Trophies = 40;
        Account.Player.Touch();
        Tap("Battle!");
        Assert.DoesNotContain("Something new is on its way!", Texts);
    }

    [Fact]
    public void A_tap_counts_as_soon_as_home_shines_through_the_loading_screen()
    {
        Open<MainMenuController>();
        Wait(1);
        var wireframe = Runtime.Get<SceneWireframe>();
        wireframe.PresentLoadingView("test");
        Wait(0.1);
        Assert.False(CanTap("shop"));
        wireframe.DismissLoading("test");
        Wait(0.05);
        Assert.True(CanTap("shop"));
    }

    [Fact]
    public void One_thing_calls_for_attention_at_a_time()
    {
        Open<MainMenuController>();
        var home = (MainMenuController)Top!;
        ComeBack(home, () =>
        {
            PlayerPreferences.ShouldRequestPlayerName = true;
            Account.Player.Data.Gems = -5;
            Account.Player.Touch();
            Runtime.Get<MetagameCacheCollection>().PlayerCache.UpdateTrophiesAndLeague(10);
        });

        On<GenericPopupViewController>();
        See("Unpaid bill");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Trophies_arrive_before_anybody_calls_and_who_goes_on_is_left_alone(bool goesOn)
    {
        Open<MainMenuController>();
        var home = (MainMenuController)Top!;
        ComeBack(home, () =>
        {
            PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
            PlayerPreferences.NumberOfMatchesPlayed = 20;
            Account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus { Clans = true });
            Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
            Runtime.Get<MetagameCacheCollection>().PlayerCache.UpdateTrophiesAndLeague(10);
        });
        Wait(1);
        On<MainMenuController>();
        if (goesOn)
        {
            Tap("mode");
            GoBack();
        }

        Wait(8);
        Assert.Equal(goesOn, Top == home);
    }

    /// <summary>A friend's invitation often waits for a player who comes out of a match.</summary>
    [Fact]
    public void Trophies_arrive_also_if_a_popup_meets_the_player_at_home()
    {
        Open<MainMenuController>();
        var home = (MainMenuController)Top!;
        ComeBack(home, () => Runtime.Get<MetagameCacheCollection>().PlayerCache.UpdateTrophiesAndLeague(10), () => Runtime.Get<Screens>().Tell("notice", "team_request_title").Forget());
        Wait(0.6);
        GoBack();
        See("240");
        Wait(3);
        See("250");
    }

    [Fact]
    public void Home_grows_with_a_newcomer()
    {
        Open<MainMenuController>();
        var home = (MainMenuController)Top!;
        Account.Player.Data.Trophies = Account.Player.Data.MaxTrophies = 84;
        Account.Player.Touch();
        PlayerPreferences.NumberOfMatchesPlayed = PlayerPreferences.MatchesAtFirstHome = 3;
        var alone = TeamOf(TeamMemberStatus.NotReady);
        alone.GameMode = "solo";
        string[] places = ["pass", "friends", "ads"];
        foreach (var known in (int[])[0, 1, 2, 2, 2, 2, 2, 3])
        {
            ComeBack(home, () => Hear(ITeams.Updated, alone));
            Assert.Equal(places[..known], places.Where(Shows));
            PlayerPreferences.NumberOfMatchesPlayed++;
        }
    }

    [Fact]
    public void An_offer_comes_up_once_and_only_to_those_who_know_their_road()
    {
        Open<MainMenuController>();
        var home = (MainMenuController)Top!;
        ComeBack(home, () =>
        {
            Account.AbTests.Data.Groups["show_offer_popup"] = "true";
            OfferRules.Set(Account, OfferBundles.League, new DataOfferBundle
            {
                Expiration = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 3600,
                Offers = { new DataOffer { Product = new Product { Id = "league_3", BuyInfo = new BuyInfo { Type = "hard", Price = 100 }, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 500 } } } } },
            });
        });

        On<MainMenuController>();
        Tap("league");
        On<ProgressionViewController>();
        GoBack();
        On<MainMenuController>();

        // An offer does not open while a team waits for the player.
        ComeBack(home, static () => { });
        On<MainMenuController>();
        ComeBack(home, () => Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady)));
        On<SpecialOfferPopupViewController>();
        Wait(1);
        GoBack();
        On<MainMenuController>();
        ComeBack(home, static () => { });
        On<MainMenuController>();
    }

    [Fact]
    public void A_newcomer_who_hesitates_is_shown_what_he_could_do_and_may_do_something_else()
    {
        Open<MainMenuController>();
        Wait(6);
        Assert.False(Shows("sign"));
        (Account.Player.Data.Trophies, Account.Player.Data.MaxTrophies, PlayerPreferences.NumberOfMatchesPlayed) = (120, 120, 3);
        Account.Player.Touch();
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
        ComeBack((MainMenuController)Top!, () => Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady)));
        WaitUntilShown("chest0");

        // Players who are ready for a match can collect nothing.
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.Ready, TeamMemberStatus.NotReady));
        Wait(6);
        Assert.False(Shows("sign"));
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        Account.Chests.Data.MatchChests.Clear();
        Account.Chests.Touch();
        WaitUntilShown("animals");
        Tap("Shop");
        On<ShopViewController>();

        void WaitUntilShown(string id) => Assert.True(
            Comes(() => Shows("sign") && Vector3.Distance(Find<RectTransform>("sign").Position, Find<RectTransform>(id).TransformPoint(new Vector3(Find<RectTransform>(id).Rect.Center, 0))) < 40), id);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(5, false)]
    [InlineData(0, false)] // The match was lost with its connection.
    public void Whoever_comes_home_without_a_victory_is_asked_later_how_he_likes_the_game(int lastRank, bool isAsked)
    {
        Open<MainMenuController>();
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
        PlayerPreferences.LastMatchRank = lastRank;
        Runtime.Get<PlayerPreferencesVolatile>().ReachedNewLeague = true;
        var home = Open<MainMenuController>(Account);
        Assert.Equal(isAsked, Top is RatingViewController);
        if (isAsked)
            return;

        home.ViewSceneObject!.SetActive(false);
        home.PresentAlone();
        Wait(0.2);
        On<RatingViewController>();
    }

    /// <summary>There is a new offer after each match.</summary>
    [Theory]
    [InlineData("", new[] { 6, 10, 14 })]
    [InlineData("""{"FirstMatches": 2, "MatchesBetween": 6}""", new[] { 2, 8, 14 })]
    public void The_first_matches_belong_to_a_newcomer_and_few_later_ones_are_held_up(string settings, int[] calls)
    {
        Open<MainMenuController>();
        var home = (MainMenuController)Top!;
        Account.AbTests.Data.Groups["home_calls"] = settings;
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
        PlayerPreferences.MatchesAtFirstHome = 3;
        var heldUp = new List<int>();
        for (var match = 0; match < 15; match++)
        {
            PlayerPreferences.NumberOfMatchesPlayed = 3 + match;
            ComeBack(home, () =>
            {
                Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
                Runtime.Set(new PlayerPreferencesVolatile());
                OfferRules.Set(Account, OfferBundles.League, new DataOfferBundle
                {
                    Expiration = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 3600,
                    Offers = { new DataOffer { Product = new Product { Id = $"league_{match}", BuyInfo = new BuyInfo { Type = "hard", Price = 100 }, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 500 } } } } },
                });
            });

            if (Top is MainMenuController)
                continue;

            heldUp.Add(match);
            Wait(1);
            GoBack();
            On<MainMenuController>();
        }

        Assert.Equal(calls, heldUp);
    }

    [Fact]
    public void An_offer_for_the_moment_comes_up_at_once_and_is_gone_then()
    {
        Open<MainMenuController>();
        Hear(ITeams.Updated, TeamOf(TeamMemberStatus.NotReady));
        Wait(0.5);
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.PresentTrophyRoad);
        var shop = Runtime.Get<MetagameCacheCollection>().ShopCache;
        var offer = new DataOffer { Product = new Product { Id = "cheer_up", BuyInfo = new BuyInfo { Type = "hard", Price = 10 }, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 500 } } } };
        shop.OnNewContextualOffer(new DataOfferBundle { Expiration = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 3600, Offers = { offer } }, actionId: 7);
        On<SpecialOfferPopupViewController>();
        Wait(1);
        GoBack();
        Tap("Let it go");
        On<MainMenuController>();
        Assert.Null(shop.ContextualOffer);
        Assert.True(PlayerPreferences.CheckContextualOfferAppearedToday("7"));

        // Only one offer opens with each visit.
        PlayerPreferences.NumberOfMatchesPlayed += 4;
        ComeAgain();
        On<MainMenuController>();
        Tap("Shop");
        On<ShopViewController>();
        GoBack();
        On<MainMenuController>();
        ComeAgain();
        On<SpecialOfferPopupViewController>();

        void ComeAgain() => shop.OnNewContextualOffer(new DataOfferBundle { Expiration = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 3600, Offers = { offer } }, actionId: 8);
    }

    [Theory]
    [InlineData("Shop", typeof(ShopViewController))]
    [InlineData("Animals", typeof(SelectionMenuController))]
    public void Home_leads_to_other_places(string place, Type screen)
    {
        Open<MainMenuController>();
        Tap(place);
        Assert.IsType(screen, Top);
    }

    [Fact]
    public void A_tap_on_a_chest_lets_it_unlock_or_open()
    {
        Runtime.Get<SampleServer>().Answer("metagame.chestHandler.startUnlocking", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Open<MainMenuController>();
        Account.Chests.Data.MatchChests[0] = new DataChest();
        Account.Chests.Data.MatchChests[1] = new DataChest();
        Account.Chests.Touch();
        Wait(0.1);
        See("Unlock", "3h");
        Tap("chest2");
        Tap("unlock");
        Assert.True(Account.Chests.Data.MatchChests[2].UnlockTimestamp > 0);
        Wait(3 * 3600);
        See("Open!");
    }

    /// <summary>Leaves home, changes something meanwhile, and comes back.</summary>
    /// <param name="meet">Opens something on the home screen as the player arrives.</param>
    private void ComeBack(MainMenuController home, Action change, Action? meet = null)
    {
        home.ViewSceneObject!.SetActive(false);

        // The player has rated the game already.
        Runtime.Get<PlayerPreferencesVolatile>().ReachedNewLeague = false;
        change();
        home.PresentAlone();
        meet?.Invoke();
        Wait(0.2);
    }

    private static Team TeamOf(params ReadOnlySpan<TeamMemberStatus> members)
    {
        var team = new Team { Id = "m6h3v", GameMode = "trio" };
        foreach (var status in members)
            team.Members.Add(new TeamMember { Id = Names[team.Members.Count].ToLowerInvariant(), Name = Names[team.Members.Count], ActiveChar = "cat", Status = status, OnlineStatus = OnlineStatus.Online });

        return team;
    }

    private static readonly string[] Names = ["Ann", "Bo", "Cy"];

    private sealed class SlowDownloads : IAssetSystem
    {
        public bool HasAssetsToDownload => true;
    }
}
