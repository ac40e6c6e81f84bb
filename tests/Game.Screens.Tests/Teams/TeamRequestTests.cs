/*
 * Checks what the player sees and what the server is told when somebody invites him to a team or
 * asks to join his. The constructor makes the sample server note the four answering routes in
 * _asked and opens the main menu. A test then plays a server message through Invite or Wish, taps,
 * waits or goes back, and compares _asked with the expected routes in order. Requests are refused
 * through cancelInvite and invitations through rejectInvite, so the noted name tells which
 * question was answered.
 */
using Engine.Input;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Platform.Preferences;
using Game.Screens.Clans;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.SagaMaps;
using Game.Screens.Teams;
using Protos;

namespace Game.Screens.Tests.Teams;

public sealed class TeamRequestTests : ScreenTest
{
    /// <summary>
    /// Holds the routes in the order of their calls, with repetitions, so that a comparison also
    /// catches an answer that was sent twice.
    /// </summary>
    private readonly List<string> _asked = [];

    public TeamRequestTests()
    {
        // The messages below name "ann" as member or owner, so this id must be set before any of
        // them is heard.
        Account.Player.Data.Id = "ann";
        foreach (var route in (string[])["acceptInvite", "rejectInvite", "acceptRequest", "cancelInvite"])
        {
            Runtime.Get<SampleServer>().Answer($"metagame.teamHandler.{route}", _ =>
            {
                _asked.Add(route);
                // The two groups of routes have different answer types: acceptInvite and
                // cancelInvite return a TeamStatusResponse, the other two a DefaultAnswer.
                return route is "acceptInvite" or "cancelInvite" ? new TeamStatusResponse() : new DefaultAnswer();
            });
        }

        Open<MainMenuController>(Account);
    }

    [Fact]
    public void Who_is_invited_is_asked_and_answers_once()
    {
        Invite();
        On<TeamInvitePopupViewController>();
        // "1,875" is Mossy's score of 1875 from Invite, written with a thousands separator.
        See("Play with me!", "Bo", "Mossy", "1,875");
        Tap("accept");
        On<MainMenuController>();
        Assert.Equal(["acceptInvite"], _asked);
    }

    /// <summary>
    /// South accepts and East rejects. Accepting is tried with both values of the sidebar group,
    /// since the group decides which popup asks the question.
    /// </summary>
    [Theory]
    [InlineData("true", GamepadButton.South, "acceptInvite")]
    [InlineData("true", GamepadButton.East, "rejectInvite")]
    [InlineData("off", GamepadButton.South, "acceptInvite")]
    public void A_gamepad_answers_also_after_a_match(string sideBar, GamepadButton button, string answer)
    {
        Account.AbTests.Data.Groups["team_up_sidebar"] = sideBar;
        Account.AbTests.Touch();
        Open<SummaryScreenViewController>(Account);
        Invite();
        Wait(1);
        Runtime.Get<InputState>().SetButton(button, isDown: true);
        Wait(0.1);
        Assert.Equal([answer], _asked);
    }

    [Fact]
    public void Who_wants_to_be_left_alone_by_somebody_is_not_asked_again()
    {
        Wish();
        See("Let me join!", "Bo");
        Tap("ignore");
        GoBack();
        // Ignoring refuses the waiting request as well as muting its sender, hence one
        // cancelInvite already.
        Assert.Equal(["cancelInvite"], _asked);
        Wish();
        On<MainMenuController>();
        // The muted request was refused without a popup: the second cancelInvite came while the
        // main menu stayed on top.
        Assert.Equal(["cancelInvite", "cancelInvite"], _asked);
        // The mute lasts five minutes, that is 300 seconds, so 301 is just past its end.
        Wait(301);
        Wish();
        On<TeamInvitePopupViewController>();

        // After five minutes the player is asked again, and has to mute the sender again.
        Tap("ignore");
        GoBack();
        Wish();
        On<MainMenuController>();
    }

    [Theory]
    [InlineData(QuenzaCodes.NotFound, "Too late: nobody's waiting for your answer any more.")]
    [InlineData(QuenzaCodes.PreconditionFailed, "That team is full")]
    [InlineData(QuenzaCodes.Timeout, "You can't invite this player right now.")]
    public void Who_lets_somebody_in_too_late_reads_why_he_does_not_come(string code, string reason)
    {
        Hear(ITeams.Updated, new Team { Id = "own", OwnerId = "ann", GameMode = "trio", Members = { new TeamMember { Id = "ann" }, new TeamMember { Id = "cy" }, new TeamMember { Id = "di" } } });
        // This replaces the constructor's answer for the route, so accepting fails with the given
        // code and is not noted in _asked.
        Runtime.Get<SampleServer>().Answer("metagame.teamHandler.acceptRequest", _ => throw new RequestException(code));
        Wish();
        Tap("accept");
        On<MainMenuController>();
        See(reason);
    }

    [Fact]
    public void An_invitation_that_is_taken_back_closes_the_question()
    {
        Account.AbTests.Data.Groups["team_up_sidebar"] = "off";
        Account.AbTests.Touch();
        Invite();
        On<TeamInviteViewController>();
        // An empty team takes the place of the one that held the invitation. The popup has to
        // close by itself, without sending an answer.
        Hear(ITeams.Updated, new Team());
        Wait(0.6);
        On<MainMenuController>();
        Assert.Empty(_asked);
    }

    [Fact]
    public void Who_has_found_another_team_is_not_let_in_any_more()
    {
        Wish();
        On<TeamInvitePopupViewController>();
        // The parameter is the id of the player who asked. It matches "bo", which Wish makes from
        // the name "Bo" by lowering its case.
        Hear(ITeams.AskedNoMore, new DefaultArgs { Parameter = "bo" });
        Wait(0.6);
        On<MainMenuController>();
        See("Too late: nobody's waiting for your answer any more.");
    }

    [Theory]
    [InlineData("true")]
    [InlineData("off")]
    public void Who_does_not_want_to_be_disturbed_declines_an_invitation_once(string sideBar)
    {
        Account.AbTests.Data.Groups["team_up_sidebar"] = sideBar;
        Account.AbTests.Touch();
        // Set before the invitation arrives, this makes the game send rejectInvite itself, and no
        // popup opens with either value of the group.
        PlayerPreferences.IsTeamUpDoNotDisturb = true;
        Invite();
        On<MainMenuController>();
        Assert.Equal(["rejectInvite"], _asked);
    }

    [Fact]
    public async Task Nobody_is_asked_while_he_decides_about_something_else()
    {
        // The task is kept and awaited only after the tap on "No, thanks". Awaiting it here would
        // never end, because that tap is what completes it.
        var question = Runtime.Get<Screens>().Ask("notice", "Shall all be gone?", yes: "yes", no: "no");
        Wait(1);
        Invite();
        See("Shall all be gone?");
        Tap("No, thanks");
        Assert.False(await question);
        Wait(1);
        On<TeamInvitePopupViewController>();

        // The sender has left the team before the player's answer.
        Hear(ITeams.Updated, new Team { Id = "k7" });
        Wait(0.6);
        On<MainMenuController>();
        See("Too late: nobody's waiting for your answer any more.");
    }

    [Fact]
    public void The_enter_key_of_a_message_to_the_clan_answers_no_invitation()
    {
        Open<ClanScreenViewController>();
        Write("draft", "Hello");
        Invite();
        Wait(1);
        // Enter belongs to the draft in the clan screen. The popup that has opened above it must
        // not take the key as a yes, but still has to react to a tap.
        Runtime.Get<InputState>().SetKey(Key.Enter, isDown: true);
        Wait(0.1);
        Assert.Empty(_asked);
        On<TeamInvitePopupViewController>();
        Tap("accept");
        Assert.Equal(["acceptInvite"], _asked);
    }

    [Fact]
    public void Who_is_invited_stays_in_his_own_team_until_he_says_yes()
    {
        var own = Account.Get<Team>().Data;
        Invite();
        On<TeamInvitePopupViewController>();
        Assert.Equal(own, Account.Get<Team>().Data);
    }

    [Fact]
    public void Of_two_who_ask_at_once_both_get_an_answer()
    {
        Wish();
        // The second request arrives while the first is on show. It waits its turn and appears
        // once Bo is declined, so the answers are noted in the order of asking.
        Wish("Cy");
        See("Bo");
        Tap("decline");
        Wait(1);
        On<TeamInvitePopupViewController>();
        See("Cy");
        Tap("accept");
        On<MainMenuController>();
        Assert.Equal(["cancelInvite", "acceptRequest"], _asked);
    }

    [Fact]
    public void Who_invites_and_asks_for_a_place_gets_an_answer_to_each()
    {
        Wish();
        Invite();
        See("Let me join!");
        Tap("decline");
        Wait(1);
        See("Play with me!");
        // Bo asks again while his invitation is on show. Declining his first request did not mute
        // him, unlike "ignore", so this one is queued and shown afterwards.
        Wish();
        Tap("decline");
        Wait(1);
        See("Let me join!");
        Tap("decline");
        On<MainMenuController>();
        Assert.Equal(["cancelInvite", "rejectInvite", "cancelInvite"], _asked);
    }

    [Fact]
    public void Who_has_joined_by_himself_waits_for_no_answer()
    {
        Wish();
        On<TeamInvitePopupViewController>();
        // Bo is already a full member of the player's team here, so his request has become
        // pointless and closes without any route being called.
        Hear(ITeams.Updated, new Team { Id = "k7", OwnerId = "ann", GameMode = "duo", Members = { new TeamMember { Id = "ann", Status = TeamMemberStatus.NotReady }, new TeamMember { Id = "bo", Status = TeamMemberStatus.NotReady } } });
        Wait(0.6);
        On<MainMenuController>();
        Assert.Empty(_asked);
    }

    [Fact]
    public void Who_is_absorbed_in_a_game_is_asked_later_or_not_at_all()
    {
        SagaMapSamples.Furnish(Account);
        Runtime.Get<Screens>().Open<SagaMapViewController>().Forget();
        Wait(1);
        // A request that arrives during the saga map is kept, and is shown some time after the
        // player has left the map.
        Wish();
        On<SagaMapViewController>();
        GoBack();
        Wait(8);
        Wait(8);
        See("Let me join!", "Bo");
        Tap("decline");

        Runtime.Get<Screens>().Open<SagaMapViewController>().Forget();
        Wait(1);
        // An invitation is not kept that long: while the player stays in the map it is rejected
        // for him within the 16 seconds below. That is the rejectInvite in the final list, for
        // which nothing is tapped.
        Invite();
        On<SagaMapViewController>();
        Wait(8);
        Wait(8);
        On<SagaMapViewController>();
        Assert.Equal(["cancelInvite", "rejectInvite"], _asked);
    }

    /// <summary>
    /// Plays the message that somebody asks to join. The id is the name in lower case, so "Cy"
    /// becomes "cy", and different names count as different senders.
    /// </summary>
    private void Wish(string name = "Bo")
    {
        Hear(ITeams.Asked, new AskToJoinTeam { RequesterPlayerId = name.ToLowerInvariant(), RequesterPlayerName = name, Trophies = 70 });
        Wait(0.6);
    }

    /// <summary>
    /// Plays an invitation as the server sends it: an update of a team in which "ann" has the
    /// status Invited. Bo owns it and Mossy is a member already, which is why both appear in the
    /// popup.
    /// </summary>
    private void Invite()
    {
        Hear(ITeams.Updated, new Team
        {
            Id = "k7",
            OwnerId = "bo",
            GameMode = "trio",
            Members =
            {
                new TeamMember { Id = "bo", Name = "Bo", ActiveChar = "fox" }, new TeamMember { Id = "mossy", Name = "Mossy", Score = 1875 },
                new TeamMember { Id = "ann", Name = "Ann", Status = TeamMemberStatus.Invited },
            },
        });
        Wait(0.6);
    }
}
