/*
 * Checks the screens in which a player looks for team mates: who is listed, what the buttons do,
 * and how invitations reach him in other menus. Tests open a screen, replace the sample server's
 * answers through Answer, let time pass with Wait, and look at cells, texts or the screen on top.
 * An answer given as a task that is still open holds a request in flight until the test completes
 * it. Names and Cell read the list as it is shown at that moment, so they have to be read again
 * after each step.
 */
using Engine.Ui;
using Game.Account.Friends;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Metagame.Clans;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Clans;
using Game.Screens.Clans.Chat;
using Game.Screens.Friends;
using Game.Screens.Home;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Rankings;
using Game.Screens.Shop;
using Game.Screens.Teams;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Teams;

public sealed class TeamUpTests : ScreenTest
{
    private const string Invite = "metagame.teamHandler.inviteFriend";
    private const string AskToJoin = "metagame.teamHandler.askToJoin";
    private const string Statuses = "metagame.playerStatusHandler.getPlayersStatus";

    /// <summary>
    /// Reads the names from the items of the list on screen, in their order, so that a comparison
    /// checks order and repetitions too.
    /// </summary>
    private IEnumerable<string> Names => Find<List>("players").Items.Select(static player => ((Metagame.Friends.MetagamePlayerStatus)player!).Name);

    [Fact]
    public void Everybody_is_listed_once_by_what_connects_him_with_the_player()
    {
        Open<TeamUpSidebarViewController>();
        Assert.Equal(["半糖奶茶", "Margarethe 7", "Bo", "Robin", "Juniper", "竹子终结者", "Pip", "慢慢的乌龟"], Names);
        // The eight people here are the eight names compared above.
        See("Here now: 8", "In a match", "3/3");
        Tap("Clan");
        Assert.Equal(["Robin", "Juniper"], Names);
        Tap("Others");
        Assert.Equal(["竹子终结者", "Pip"], Names);

        // Strangers are listed only if they are in the player's league.
        Account.Player.Data.League++;
        Account.Player.Touch();
        Wait(0.1);
        Assert.Empty(Names);
        Assert.True(Shows("Nobody's here right now. Give friends your team code!"));
    }

    [Fact]
    public void Who_was_invited_has_a_break()
    {
        var (asked, late) = (0, new TaskCompletionSource<IMessage>());
        Open<TeamUpSidebarViewController>();
        // The task stays open until SetResult below, so the states in between can be checked while
        // the invitation is still on its way.
        Answer(Invite, late.Task);
        TapTwice(Find<Button>("invite"));
        Wait(0.5);
        // Until the server answers, the button keeps the state Invite and only rests. The state
        // Invited comes from the team's member list, as the end of this test shows.
        Assert.Equal(JoinButtonState.Invite, Cell("半糖奶茶").State);
        Assert.True(Cell("半糖奶茶").IsResting);
        late.SetResult(new DefaultAnswer { Code = QuenzaCodes.Ok });
        Wait(0.5);
        See("Invited!");
        Answer(Invite, _ =>
        {
            asked++;
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        // The break is over after these 15 seconds, so the next tap reaches the server. Only this
        // second answer counts calls, hence the expected 1.
        Wait(15);
        Assert.False(Cell("半糖奶茶").IsResting);
        Tap("invite");
        Assert.Equal(1, asked);

        // The copy is changed rather than the account's own team, so that the new member becomes
        // known through the message and not before it.
        var team = Account.Get<Team>().Data.Clone();
        team.Members.Add(new TeamMember { Id = "00000002-friend", Status = TeamMemberStatus.Invited });
        Hear(ITeams.Updated, team);
        Assert.Equal(JoinButtonState.Invited, Cell("半糖奶茶").State);
        Assert.Equal(JoinButtonState.AlreadyInATeam, Cell("Margarethe 7").State);
    }

    [Fact]
    public void Who_asks_a_team_that_has_gone_learns_it()
    {
        Open<TeamUpSidebarViewController>();
        Answer(AskToJoin, static _ => throw new RequestException(QuenzaCodes.NotFound, "no such team"));
        Tap("ask");
        See("You can't join this team now");
        // Echoes the id of the player who was asked as the team's id, which is enough for a
        // successful answer. The 15 seconds that follow let the break from the failed attempt
        // pass.
        Answer(AskToJoin, static args => new AskToJoinTeamAnswer { TeamId = ((AskToJoinTeam)args).RequesteePlayerId });
        Wait(15);
        Tap("ask");
        Assert.True(Cell("Margarethe 7").IsResting);
    }

    [Fact]
    public void Nobody_is_here_only_if_the_server_says_so()
    {
        var answer = new TaskCompletionSource<IMessage>();
        Answer("metagame.playerStatusHandler.findRecommendedPlayers", answer.Task);
        var candidates = Open<TeamUpSidebarViewController>(Account).Candidates;
        // An unanswered search counts as loading and not as empty. Without this distinction the
        // player would read that nobody is here before the server has said so.
        Assert.Equal((true, false), (candidates.IsLoading, candidates.IsEmpty));
        answer.SetResult(new GetPlayerStatusAnswer());
        Wait(0.5);
        Assert.Equal((false, true), (candidates.IsLoading, candidates.IsEmpty));
    }

    [Fact]
    public void The_list_follows_as_long_as_somebody_looks()
    {
        var (asked, screen) = (0, Open<TeamUpSidebarViewController>());
        Answer(Statuses, _ =>
        {
            asked++;
            return new GetPlayerStatusAnswer();
        });
        // The statuses are asked for again after five seconds. The empty answer takes everybody
        // off the list.
        Wait(5);
        Assert.Equal(1, asked);
        Assert.True(screen.Candidates.IsEmpty);
        // This answer does not count, so asked remains 1 through the failure. The count after
        // GoBack would rise if the closed screen still asked for statuses.
        Answer(Statuses, static _ => throw new RequestException(QuenzaCodes.Timeout));
        Wait(5);
        GoBack();
        Answer(Statuses, _ =>
        {
            asked++;
            return new GetPlayerStatusAnswer();
        });
        Wait(10);
        Assert.Equal(1, asked);
    }

    [Fact]
    public void Who_wants_to_be_left_alone_is_asked_when_he_looks_for_company_again()
    {
        Open<MainMenuController>();
        Tap("invite");
        On<TeamUpSidebarViewController>();
        Tap("status");
        See("Do not disturb");
        // Kept to show below that an invitation which is declined unseen does not replace the
        // player's own team.
        var own = Account.Get<Team>().Data;
        var declined = 0;
        Answer("metagame.teamHandler.rejectInvite", _ =>
        {
            declined++;
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        Hear(ITeams.Updated, Invitation);
        // Unlike the invitation, which is declined at once, this request is held back. It appears
        // when the second tap on "status" ends the wish not to be disturbed.
        Hear(ITeams.Asked, new AskToJoinTeam { RequesterPlayerId = "bo", RequesterPlayerName = "Bo" });
        Wait(0.6);
        On<TeamUpSidebarViewController>();
        Assert.Equal(own, Account.Get<Team>().Data);

        // The other team does not wait for the player.
        Assert.Equal(1, declined);
        // Leaving and opening the sidebar again shows that the setting outlasts the screen.
        GoBack();
        Tap("invite");
        See("Do not disturb");
        Tap("status");
        On<TeamInvitePopupViewController>();
        See("Let me join!");
    }

    [Fact]
    public void An_invitation_reaches_the_player_wherever_he_is_in_the_menus()
    {
        var asked = 0;
        Open<MainMenuController>(Account);
        TeamSamples.Furnish(Account);
        Answer("metagame.teamHandler.rejectInvite", _ =>
        {
            asked++;
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        // The first way does nothing, so that the first round takes place in the main menu itself.
        Action<Screens>[] ways =
        [
            static _ => { },
            static screens => screens.Open<ShopViewController>().Forget(),
            static screens => screens.Open<SelectionMenuController>().Forget(),
            static screens => screens.Open<ClanScreenViewController>().Forget(),
            static screens => screens.Open<PlayerFriendsViewController>().Forget(),
            static screens => screens.Open<RankingScreenViewController>().Forget(),
            static screens => screens.Open<TeamUpSidebarViewController>().Forget(),
        ];
        foreach (var way in ways)
        {
            way(Runtime.Get<Screens>());
            Wait(1);
            // Going back from the popup must lead to this very screen object, not to a new one of
            // the same type.
            var before = Top;
            Hear(ITeams.Updated, Invitation);
            Wait(0.6);
            On<TeamInvitePopupViewController>();
            // Going back counts as declining, so each round adds one call of rejectInvite. With
            // seven ways, seven are expected at the end.
            GoBack();
            Assert.Same(before, Top);
        }

        Assert.Equal(ways.Length, asked);
    }

    [Fact]
    public void Players_with_the_older_popup_find_the_same_people_there()
    {
        // With the group off, the older popup takes the sidebar's place. It must offer the same
        // first friend, whose id is compared below.
        Account.AbTests.Data.Groups["team_up_sidebar"] = "off";
        Account.AbTests.Touch();
        var asked = "";
        Open<TeamBuildingPopupViewController>();
        Answer(Invite, args =>
        {
            asked = ((InviteFriendToTeamArgs)args).FriendId;
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        Tap("invite");
        Assert.Equal("00000002-friend", asked);

        Tap("tell");
        // The tap on "tell" posts the team's code as the newest message of the clan chat.
        Assert.Equal("k7m2q", Runtime.Get<IClanChat>().Messages[^1].Message);

        // Each team is announced once.
        Assert.False(Runtime.Get<ChatTeams>().CanInvite);
        // Another id makes it another team, which may be announced although the one before was
        // announced already.
        Account.Get<Team>().Data.Id = "next1";
        Account.Get<Team>().Touch();
        Assert.True(Runtime.Get<ChatTeams>().CanInvite);

        // Nobody could come from a clan without other members.
        Runtime.Get<Metagame.MetagameCacheCollection>().ClanCache.SetClan("otters", new GetClanAnswer { Members = { new ClanMember { Id = "ann" } } });
        Assert.False(Runtime.Get<ChatTeams>().CanInvite);
    }

    /// <summary>
    /// The season's best decides, not the present number. With 90 and 90 the mark of 102 was never
    /// reached; with 90 and 102 it was, so the player only has to claim it. The road is claimed up
    /// to 80, which leaves 102 unclaimed in all three cases.
    /// </summary>
    [Theory]
    [InlineData(90, 90, "Opens at 102 trophies")]
    [InlineData(102, 102, "Waiting on the trophy road")]
    [InlineData(90, 102, "Waiting on the trophy road")]
    public void Players_read_whether_teams_need_more_trophies_or_wait_to_be_claimed(uint trophies, uint best, string obstacle)
    {
        Open<TeamUpSidebarViewController>();
        Account.AbTests.Data.Groups["trophy_road_revamp"] = "true";
        Account.AbTests.Touch();
        var player = Account.Player.Data;
        (player.Trophies, player.SeasonMaxTrophies, player.TrophyRoadClaimed) = (trophies, best, 80);
        Account.Player.Touch();
        // Locks the trio mode, since the obstacle is shown only while teams are not yet open to
        // the player.
        Account.UnlockedFeatures.Data.Features["2_trio"] = false;
        Account.UnlockedFeatures.Touch();
        Wait(0.1);
        See(obstacle);
    }

    [Theory]
    [InlineData(OnlineStatus.Newer, "Your game is older than your friend's. Update it to play together!")]
    [InlineData(OnlineStatus.Older, "Your friend's game is older than yours. Once it's up to date, you can play together.")]
    [InlineData(OnlineStatus.OtherStack, "You have different versions of the game")]
    public void Friends_with_another_game_cannot_come_and_the_player_learns_why(OnlineStatus status, string reason)
    {
        Open<TeamUpSidebarViewController>();
        // Not awaited, because the test has to go on and look at the popup that explains why the
        // friend cannot come.
        Runtime.Get<TeamInvitations>().Invite("bo", status).Forget();
        Wait(0.6);
        On<GenericPopupViewController>();
        See(reason);
    }

    [Fact]
    public void A_team_learns_that_no_match_was_found()
    {
        Open<MainMenuController>(Account);
        TeamSamples.Furnish(Account);
        // The result is dropped. The call stands before the message so that the object exists when
        // the message arrives.
        Runtime.Get<MatchEntry>();
        Hear(IMatchmaking.FoundForTeam, new FindMatchAnswer { Code = QuenzaCodes.NotFound });
        Wait(0.6);
        See("There's no free island right now. Try again soon.");
    }

    /// <summary>
    /// Builds a new team at each access, with the current player as its invited member. His id is
    /// read from the running game each time, so this must not be used before the runtime stands.
    /// </summary>
    private static Team Invitation => new()
    {
        Id = "k7",
        OwnerId = "bo",
        GameMode = "duo",
        Members = { new TeamMember { Id = "bo", Name = "Bo" }, new TeamMember { Id = Runtime.Current.Get<Metagame.MetagameCacheCollection>().Account.Player.Data.Id, Status = TeamMemberStatus.Invited } },
    };

    /// <summary>
    /// Finds the cell by the player's name, and throws if no cell shows him.
    /// </summary>
    private TeamUpEnhancedCellView Cell(string name) => Runtime.Scenes.FindAll<TeamUpEnhancedCellView>().First(cell => cell.PlayerName == name);
}
