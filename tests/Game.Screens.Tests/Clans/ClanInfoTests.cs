/*
 * Checks the clan popup from the side of members, leaders and strangers, along with the badge
 * editor, the join button's states and the default badges. The popup tests first call Open without
 * arguments, which leaves the player in the sample clan. Those about outsiders then set the
 * account's clan to null and open the popup again with Account, which takes the player as he is.
 * Replies are scripted per route, and pushes from the server are played in with Hear.
 */
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Screens.Clans;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Protos;

namespace Game.Screens.Tests.Clans;

public sealed class ClanInfoTests : ScreenTest
{
    private const string GetClan = "metagame.clanHandler.getClan";
    private const string Apply = "metagame.clanHandler.applyForClan";

    [Fact]
    public void Who_leads_a_clan_decides_who_joins_even_if_somebody_was_faster()
    {
        var clan = ClanSamples.Describe();
        // One entry per approval: null lets the first applicant in, the second is refused because
        // he has found a clan elsewhere.
        var answers = new Queue<RequestException?>([null, new RequestException(QuenzaCodes.PreconditionFailed, "player is already in a clan")]);
        Open<ClanInfoPopupViewController>();
        // Hands out a copy, so that changing the sample below affects the popup only when it loads
        // the clan again.
        Answer(GetClan, _ => clan.Clone());
        Answer("metagame.clanHandler.approveApplication", args =>
        {
            // The application disappears whether the approval succeeds or not, as it would if he
            // had joined another clan. The count therefore goes from 2 to 1 and then away, even
            // though the second approval fails.
            clan.Applications.RemoveAt(0);
            return answers.Dequeue() is { } refusal ? throw refusal : new DefaultAnswer();
        });
        See("Want to join: 2", "小浣熊", "Finn");
        Tap("accept");
        See("Want to join: 1", "A new member! Say hello in the chat.");
        Tap("accept");
        See("Finn has joined another clan");
        Assert.DoesNotContain("Want to join: 1", Texts);
        Tap("勇敢的小狮子");
        On<PlayerProfileViewController>();
    }

    [Fact]
    public void Who_finds_no_room_in_a_clan_is_told_so_on_both_sides()
    {
        Open<ClanInfoPopupViewController>();
        Answer("metagame.clanHandler.approveApplication", static _ => throw new RequestException(QuenzaCodes.PreconditionFailed, ClanRules.NoRoom));
        Tap("accept");
        // Unlike an applicant who has gone elsewhere, one who finds the clan full stays on the
        // list, so the count is still 2.
        See("This clan is full", "Want to join: 2");
        GoBack();

        Account.Clan.Replace(null);
        Answer(Apply, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed, ClanRules.NoRoom));
        Wait(6);
        Open<ClanInfoPopupViewController>(Account);
        Tap("Ask to join");
        See("This clan is full");
    }

    [Fact]
    public void Who_was_in_a_clan_may_ask_it_again()
    {
        Open<ClanInfoPopupViewController>();
        GoBack();
        Account.Clan.Replace(null);
        Answer(Apply, static _ => new ClanApplicationAnswer());
        Open<ClanInfoPopupViewController>(Account);
        Tap("Ask to join");
        // The approval makes him a member and the removal ends it, with a short wait after each
        // push so that they are handled in order. The request he sent earlier must not keep the
        // button locked afterwards.
        Hear(IClans.ApplicationApproved, new DataClan { Id = ClanSamples.Id, Name = "Otters" });
        Wait(0.1);
        Hear(IClans.RemovedFromClan, new DefaultArgs());
        Wait(0.1);
        Open<ClanInfoPopupViewController>(Account);
        Assert.True(CanTap("Ask to join"));
    }

    [Fact]
    public void A_stranger_asks_once_a_day()
    {
        var asked = 0;
        Open<ClanInfoPopupViewController>();
        GoBack();
        Account.Clan.Replace(null);
        Answer(Apply, _ =>
        {
            asked++;
            return new ClanApplicationAnswer();
        });
        Open<ClanInfoPopupViewController>(Account);
        Assert.False(Shows("leave") || Shows("accept"));
        Tap("Ask to join");
        Assert.Equal(1, asked);
        See("Asked! The clan will answer soon.");

        // Opening the popup anew must not bring the button back, so the request is remembered
        // outside the popup. After 24 hours, or 86,400 seconds, the same open popup has to offer
        // it again.
        Open<ClanInfoPopupViewController>(Account);
        Assert.False(Shows("Ask to join"));
        Wait(24 * 60 * 60);
        Tap("Ask to join");
        Assert.Equal(2, asked);
    }

    [Fact]
    public void A_clan_that_is_gone_closes_with_a_line()
    {
        Open<ClanInfoPopupViewController>();
        GoBack();
        // Scripted only after the sample clan has loaded, so just the visit to the other clan
        // fails. The popup has to close and leave its message behind.
        Answer(GetClan, static _ => throw new RequestException(QuenzaCodes.NotFound));
        Open<ClanInfoPopupViewController>(Account, new ClanVisit("gone"));
        See("We can't find this clan now");
        Assert.False(Top is ClanInfoPopupViewController);
    }

    [Fact]
    public void Leaving_takes_a_second_thought()
    {
        Open<ClanInfoPopupViewController>();
        Answer("metagame.clanHandler.removeMember", static _ => new RemoveMemberAnswer());
        // The lower-case name is the button in the popup, while "Leave" is the label in the
        // confirmation. Until that second one is tapped the clan must stay.
        Tap("leave");
        Tap("Never mind");
        Assert.True(ClanRules.HasClan(Account));
        Tap("leave");
        Tap("Leave");
        Assert.False(ClanRules.HasClan(Account));
        See("You've left the clan");
    }

    [Fact]
    public void A_badge_is_put_together_from_two_colours_and_an_emblem()
    {
        // Starts with an icon code that lies outside the range and is replaced by the choice
        // below. The right colour is never touched and has to come through as 2.
        var editor = Open<ClanBadgeSelectionPopupViewController>(new ClanBadge { LeftColor = 1, RightColor = 2, Icon = 99 });
        editor.LeftColors[3].Choose();
        editor.Icons[4].Choose();
        Assert.Same(editor.LeftColors[3], editor.LeftColors.Single(static option => option.IsSelected));
        // Choosing only marks options. The result stays null until confirm, so a caller can tell a
        // cancelled edit from a finished one.
        Assert.Null(editor.Chosen);
        Tap("confirm");
        Assert.Equal(new ClanBadge { LeftColor = 3, RightColor = 2, Icon = 4 }, editor.Chosen);
    }

    /// <summary>
    /// The rows fix the precedence: having a clan hides the button, a full clan comes next, then a
    /// score that is too low, and then a request already sent. With 50 of 100 points and a request
    /// sent, the score is still what is named. Exactly 100 of 100 is enough, and a requirement of 0
    /// is not mentioned at all.
    /// </summary>
    [Theory]
    [InlineData(true, 500, 100, true, false, false, ClanInfoButtonState.Hidden)]
    [InlineData(false, 500, 100, true, true, false, ClanInfoButtonState.Full)]
    [InlineData(false, 50, 100, true, false, true, ClanInfoButtonState.ScoreRequiredDisabled)]
    [InlineData(false, 50, 100, false, false, true, ClanInfoButtonState.ApprovalScoreRequiredDisabled)]
    [InlineData(false, 100, 100, false, false, true, ClanInfoButtonState.RequestSent)]
    [InlineData(false, 100, 100, true, false, false, ClanInfoButtonState.ScoreRequired)]
    [InlineData(false, 0, 0, true, false, false, ClanInfoButtonState.Join)]
    [InlineData(false, 100, 100, false, false, false, ClanInfoButtonState.ApprovalScoreRequired)]
    [InlineData(false, 0, 0, false, false, false, ClanInfoButtonState.ApprovalRequired)]
    public void What_stands_in_the_way_is_said_in_its_order(bool hasClan, int score, int required, bool autoApproves, bool isFull, bool isSent, ClanInfoButtonState expected) =>
        Assert.Equal(expected, ClanInfoButton.GetState(hasClan, score, required, autoApproves, isFull, isSent));

    [Fact]
    public void A_clan_without_a_badge_has_the_same_one_everywhere()
    {
        // The badge is worked out from the clan's id alone, so every screen and device draws the
        // same one. The 50 ids must give more than 30 different badges, which leaves room for some
        // collisions.
        Assert.Equal(ClanBadgeIcon.Draw("otters", 12, 12), ClanBadgeIcon.Draw("otters", 12, 12));
        Assert.True(Enumerable.Range(0, 50).Select(static id => ClanBadgeIcon.Draw($"{id}", 12, 12)).Distinct().Count() > 30);
        // The second argument limits the left colour: with 3, the codes run from 0 to 2.
        Assert.All(Enumerable.Range(0, 50), static id => Assert.InRange(ClanBadgeIcon.Draw($"{id}", 3, 2).LeftColor, 0, 2));
    }
}
