/*
 * Checks the clan chat screen against a scripted chat. OpenChat opens the screen, empties the chat
 * and fills it with messages dated relative to the game's clock; Chat.Hear then lets further ones
 * arrive, while Refusal, Delay and Connection decide what becomes of the player's own. Wait has to
 * follow most changes, since the screen catches up as time passes. Results are read from the
 * visible rows and buttons, from Chat.UnreadCount, and from the requests that Answer intercepts by
 * route name.
 */
using Engine.Ui;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Metagame.Clans;
using Game.Screens.Clans;
using Game.Screens.Clans.Chat;
using Game.Screens.Players;
using Protos;

namespace Game.Screens.Tests.Clans;

public sealed class ClanScreenChatTests : ScreenTest
{
    /// <summary>
    /// In seconds, the unit of the clock to which OpenChat adds its offsets, and of Wait.
    /// </summary>
    private const int Minute = 60;
    private const int Hour = 60 * Minute;
    private const int Day = 24 * Hour;

    /// <summary>
    /// The cast gives the tests what IClanChat doesn't promise, so they depend on a SampleChat
    /// being registered for it.
    /// </summary>
    private SampleChat Chat => (SampleChat)Runtime.Get<IClanChat>();

    private List Lines => Find<List>("lines");

    [Fact]
    public void Days_part_what_was_said_in_its_order()
    {
        // It is noon: yesterday was 13 hours ago, and 44 hours ago was the day before.
        OpenChat(("mate2", "a", -3 * Day), ("mate1", "b", -44 * Hour), ("mate1", "c", -13 * Hour), ("ann", "d", -Minute), ("mate1", "<b>e</b>\n\nf", 0));
        // Each heading is worked out from noon: 13 hours back is 23:00 yesterday, 44 hours back is
        // 16:00 on 29 April. The first message, three days old, gets no heading above it. Tags
        // appear as they were typed, and the two line breaks become two spaces.
        Assert.Equal(["爱吃锦鲤 12:00 a", "29 Apr", "Bo 16:00 b", "Yesterday", "Bo 23:00 c", "Today", "勇敢的小狮子 11:59 d", "Bo 12:00 <b>e</b>  f"], Rows("lines"));
    }

    [Fact]
    public void The_chat_stays_at_its_end_and_leaves_whoever_reads_above_where_he_is()
    {
        // Offsets run from -200 to -101 seconds, so the messages are in order and all in the past.
        OpenChat([.. Enumerable.Range(0, 100).Select(static i => ($"mate{i % 7}", $"line {i}", i - 200L))]);
        See("line 99");
        Chat.Hear("mate1", "a");
        Chat.Hear("mate2", "b");
        Wait(1);
        See("b");
        Assert.Equal((0, false), (Chat.UnreadCount, Shows("down")));

        // The oldest lines are removed while new ones arrive.
        Lines.Scroller.ScrollPosition = Lines.Scroller.ScrollSize / 2;
        Wait(0.1);
        // Takes a line that is on screen in the middle of the list. Its position before and after
        // the new messages shows whether the list moved under the reader.
        var read = Texts.First(static text => text.StartsWith("line 5", StringComparison.Ordinal));
        var place = PlaceOf(read);
        for (var i = 0; i < 8; i++)
        {
            // Lengths from 0 to 280 characters give rows of different heights, so a correction by
            // one fixed row height wouldn't pass.
            Chat.Hear("mate3", new string('x', 40 * i));
            Wait(0.1);
        }

        Assert.Equal(place, PlaceOf(read), 1f);
        Assert.Equal(8, Chat.UnreadCount);
        Tap("down");
        // The last message heard has 40 * 7 = 280 characters; seeing it proves that the button
        // leads to the very end.
        See(new string('x', 280));
        Assert.Equal((0, false), (Chat.UnreadCount, Shows("down")));
    }

    [Fact]
    public void What_is_refused_stays_in_the_field()
    {
        OpenChat();
        Chat.Refusal = new RequestException(QuenzaCodes.Timeout);
        Write("draft", "hello");
        Tap("send");
        See("That didn't send. Please try again!");
        Assert.Equal("hello", Find<InputField>("draft").Text);
        Assert.Empty(Chat.Messages);

        // The text isn't written again: the second tap sends what the refusal left in the field.
        Chat.Refusal = null;
        Tap("send");
        Assert.Equal("", Find<InputField>("draft").Text);
        Assert.Equal(["hello"], Chat.Messages.Select(static message => message.Message));
        Chat.Connection.Value = false;
        Write("draft", "is anybody there?");
        Assert.False(CanTap("send"));

        // After joining another clan, the draft for the old one is gone.
        ClanRules.Join(Account, new DataClan { Id = "foxes" });
        Wait(0.1);
        Assert.Equal("", Find<InputField>("draft").Text);
    }

    [Fact]
    public void An_empty_chat_says_so_only_when_earlier_messages_would_have_come()
    {
        const string Silence = "Nobody has said anything yet. Say hello!";
        OpenChat();
        See(Silence);
        // Without a connection, an empty list doesn't prove that nobody has spoken, so the
        // sentence has to go.
        Chat.Connection.Value = false;
        Wait(0.1);
        Assert.DoesNotContain(Silence, Texts);
    }

    [Fact]
    public void What_nobody_may_have_heard_yet_says_so()
    {
        OpenChat(("mate1", "a", -Minute));
        var delay = new TaskCompletionSource();
        // Sending waits for this task. Both messages stay on their way until SetResult, though the
        // field is emptied at once for the next one.
        Chat.Delay = delay.Task;
        foreach (var text in new[] { "b", "c" })
        {
            Write("draft", text);
            Tap("send");
        }

        Wait(3);
        Assert.Equal("", Find<InputField>("draft").Text);
        Assert.Equal(["Bo 11:59 a", "勇敢的小狮子 On its way... b", "勇敢的小狮子 On its way... c"], Rows("lines"));
        delay.SetResult();
        Wait(1);
        Assert.Equal(["Bo 11:59 a", "勇敢的小狮子 12:00 b", "勇敢的小狮子 12:00 c"], Rows("lines"));
    }

    [Fact]
    public void Two_taps_on_a_call_for_help_help_once()
    {
        OpenChat();
        Chat.Hear("mate3", "", type: ChatMessageType.SystemMessageAskedForHelp);
        Wait(1);
        // The gold is noted before the taps, so the check is on the difference: one request, one
        // reward of 10, and no "+10" left on screen a second later.
        var (gold, helps) = (Account.Wallet.Gold, 0);
        Answer("metagame.chestHelperHandler.sendHelp", _ =>
        {
            helps++;
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        TapTwice(Find<Button>("help"));
        Wait(1);
        Assert.Equal((1, gold + 10, false), (helps, Account.Wallet.Gold, Shows("+10")));
    }

    [Fact]
    public void Who_leads_a_clan_is_led_to_those_who_want_to_join()
    {
        OpenChat();
        Chat.Hear("eve", "", type: ChatMessageType.SystemMessageAskedToJoin);
        Wait(1);
        Tap("decide");
        On<ClanInfoPopupViewController>();
        See("Want to join: 2", "小浣熊");
        Assert.True(CanTap("edit"));
        // From here on the clan can't be fetched again. The button in the chat must therefore
        // vanish because of the rejection itself, not because of fresh data.
        Answer("metagame.clanHandler.getClan", static _ => throw new RequestException(QuenzaCodes.Unknown));
        Answer("metagame.clanHandler.denyApplication", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Tap("reject");
        GoBack();
        Assert.False(Shows("decide"));
    }

    [Fact]
    public void What_a_popup_covers_is_not_read_yet()
    {
        OpenChat();
        var popup = Runtime.Get<Screens>().Tell("notice", "Hello");
        Wait(1);
        Chat.Hear("mate0", "Anybody here?");
        Wait(1);
        // The message has arrived, but the popup lies over the chat; it counts as read once GoBack
        // uncovers it. The same is checked below for another tab.
        Assert.Equal(1, Chat.UnreadCount);
        GoBack();
        Assert.True(popup.IsCompleted);
        Assert.Equal(0, Chat.UnreadCount);

        Tap("tab");
        Chat.Hear("mate0", "Hello?");
        Wait(1);
        Assert.Equal(1, Chat.UnreadCount);
        GoBack();
        Assert.Equal(0, Chat.UnreadCount);
    }

    [Fact]
    public void A_team_can_be_joined_for_five_minutes()
    {
        OpenChat();
        var invitation = Chat.Hear("mate0", "q4x9p", type: ChatMessageType.SystemMessageTeamInvite);
        Wait(1);
        Answer("metagame.teamHandler.join", static _ => throw new RequestException(QuenzaCodes.PreconditionFailed, "team already is full"));
        Tap("join");
        Assert.Single(Chat.Messages);
        // Agrees only if the team's id is the text of the invitation, which proves where the
        // screen takes it from. The refusal before it left nothing in the chat but the invitation.
        Answer("metagame.teamHandler.join", static args => new DefaultAnswer { Code = ((JoinTeamArgs)args).TeamId == "q4x9p" ? QuenzaCodes.Ok : "" });
        Tap("join");
        Assert.Equal(invitation.Id, SystemMessageTeamInviteAcceptedData.Read(Chat.Messages[^1].Message)?.InviteMessageId);
        See("勇敢的小狮子 joined 半糖奶茶's team.");
        Assert.True(CanTap("join"));

        // The leader's team is full now.
        Hear(IClans.MemberStatusUpdated, new ClanMemberStatusPush { PlayerId = "mate0", Status = OnlineStatus.Online, TeamSize = 3, GameMode = "trio" });
        Wait(0.1);
        Assert.False(CanTap("join"));
        // A trio has three places: with 3 members the button is locked, with 2 it is free again.
        Hear(IClans.MemberStatusUpdated, new ClanMemberStatusPush { PlayerId = "mate0", Status = OnlineStatus.Online, TeamSize = 2, GameMode = "trio" });
        Wait(0.1);
        Assert.True(CanTap("join"));

        // The player is in that team, and leaves it.
        Hear(ITeams.Updated, new Team { Id = "q4x9p", Members = { new TeamMember { Id = "ann" } } });
        Wait(0.1);
        Assert.False(CanTap("join"));
        Hear(ITeams.Updated, new Team { Id = "own", Members = { new TeamMember { Id = "ann" } } });
        Wait(0.1);
        Assert.True(CanTap("join"));
        // Some seconds have passed since the invitation, so five more minutes surely take it past
        // its limit.
        Wait(5 * Minute);
        Assert.False(CanTap("join"));
    }

    [Fact]
    public void A_sticker_jumps_when_it_is_tapped_and_keeps_its_size()
    {
        OpenChat();
        Chat.Hear("mate3", "default_type0", type: ChatMessageType.StickerMessage);
        Wait(1);
        TapTwice(Find<Button>("sticker"));
        // Looked at in the middle of the jump, while the sticker is smaller than usual. If the
        // second tap took that size for the normal one, the sticker wouldn't end at exactly 1.
        Assert.InRange(Find<RectTransform>("sticker").LocalScale.X, 0.79f, 0.99f);
        Wait(1);
        Assert.Equal(1, Find<RectTransform>("sticker").LocalScale.X);
    }

    [Fact]
    public void Others_can_be_met_and_reported_but_nobody_reports_himself()
    {
        OpenChat(("ann", "mine", -2), ("mate1", "yours", -1));
        Tap("mine");
        Assert.False(Shows("report"));
        Tap("yours");
        // The menu has to stay open until the player closes it; six seconds would reveal one that
        // hides by itself.
        Wait(6);
        Assert.True(CanTap("report") && CanTap("profile"));
        GoBack();
        Assert.False(Shows("report"));
        Tap("Bo");
        On<PlayerProfileViewController>();
    }

    [Fact]
    public void Scrolling_through_what_was_said_makes_hardly_any_garbage()
    {
        // One to five repetitions make rows of different heights, so scrolling has to cope with
        // changing layouts and not just with new texts.
        OpenChat([.. Enumerable.Range(0, 100).Select(static i => ($"mate{i % 8}", string.Join(' ', Enumerable.Repeat($"Who plays round {i}?", 1 + i % 5)), i - 100L))]);
        Assert.InRange(CountGarbage("lines"), 0, 8000);
    }

    private float PlaceOf(string text) => Find<Text>(text).RectTransform.Position.Y;

    /// <summary>
    /// Each At is an offset in seconds from now, negative for the past. Messages are heard in the
    /// order given, so callers list the oldest first.
    /// </summary>
    private void OpenChat(params (string Member, string Text, long At)[] messages)
    {
        Open<ClanScreenViewController>();
        // Without a team, invitations aren't locked by one the player is already in.
        Runtime.Get<Game.Metagame.MetagameCacheCollection>().TeamCache.UpdateCache(null);
        // Must come before the messages are heard, or it would wipe them out too; it makes the
        // expected rows and counts depend on the caller's messages alone.
        Chat.Forget();
        var now = Runtime.Get<Game.Metagame.MetagameCacheCollection>().Clock.Now();
        foreach (var (member, text, at) in messages)
            Chat.Hear(member, text, now + at);

        Wait(1);
    }
}
