/*
 * Runs the inbox against a local HTTP server and a clock that stands still, to check what counts
 * as unread and that loading can be repeated. Answers are set on the server by path, a load is
 * started, and frames are then pumped until the result arrives. MailboxWrapper is used for the
 * counts by category, and Mailbox directly for the case where the server has no answer yet.
 */
using Game.LiveOps.Inbox;
using Game.Testing;

namespace Game.LiveOps.Tests.Inbox;

/// <summary>
/// The trait lets a test run leave out the tests that start servers.
/// </summary>
[Trait("Starts", "servers")]
public sealed class MailboxTests : RuntimeTest
{
    private const long Now = 1_900_000_000;
    private const long Week = 7 * 24 * 60 * 60;

    /// <summary>
    /// A fixed time makes the age limit exact: one second more than a week is enough to make news
    /// old.
    /// </summary>
    public MailboxTests() : base(new ManualClock(DateTimeOffset.FromUnixTimeSeconds(Now).UtcDateTime))
    {
    }

    [Fact]
    public void News_are_new_until_they_are_read_or_old()
    {
        using var server = new LocalServer();
        Runtime.Set(new MailboxData { Config = { ProductionUrl = server.Address } });
        server.Answers["/public/vennor-china/news"] = $$"""
            [{"id": "a", "type": "news:message", "releaseEpoch": {{Now}}}, {"id": "b", "type": "news:message", "releaseEpoch": {{Now - Week - 1}}},
             {"id": "c", "type": "claim:message", "releaseEpoch": 5}, {"id": "d", "type": "Video", "releaseEpoch": 5}, {"id": "e", "type": "Video"}]
            """;
        // Item "b" is a second too old to count. The claim counts in spite of its early
        // releaseEpoch, so the week does not limit personal mail. Of the two videos, one without a
        // releaseEpoch, a single one counts.
        Assert.Equal((1, 1, 0, 1), Open(out var inbox));

        inbox.Read(MailCategory.News);
        inbox.Read(MailCategory.Videos);
        Assert.Equal(1, inbox.UnreadCount);
        inbox.Dispose();
        // What was read outlives the wrapper: a new one counts neither the news nor the video
        // again.
        Assert.Equal((0, 1, 0, 0), Open(out inbox));

        // The operator publishes more while the game runs.
        server.Answers["/public/vennor-china/news"] = $$"""[{"id": "f", "type": "news:message", "releaseEpoch": {{Now + 1}}}]""";
        inbox.Load();
        Until(() => inbox.CountUnread(MailCategory.News) == 1);
        inbox.Dispose();
    }

    [Fact]
    public void A_refusal_is_no_end()
    {
        using var server = new LocalServer();
        Runtime.Set(new MailboxData { Config = { ProductionUrl = server.Address } });
        var mailbox = new Mailbox("a", new Dictionary<string, string>());
        mailbox.OnMailUpdate += static _ => { };
        mailbox.LoadMails();
        Until(() => server.Asked.Count == 1);
        // No answer is set for the path yet; these frames give the mailbox time to deal with the
        // failed request before one is.
        Frames(200);
        server.Answers["/public/a/news"] = """[{"id": "a", "type": "news", "releaseEpoch": 5}]""";
        Until(() =>
        {
            if (mailbox.Mails.Count == 0)
                mailbox.LoadMails();

            return mailbox.Mails.Count == 1;
        });
    }

    private void Until(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() => { Frames(1); return condition(); }, TimeSpan.FromSeconds(30)));

    private (int News, int Personal, int Community, int Videos) Open(out MailboxWrapper inbox)
    {
        // A lambda cannot capture an out parameter, hence the local variable.
        var opened = inbox = new MailboxWrapper();
        opened.Load();
        // The outcome of the wait is ignored, so an inbox that stays empty shows up as zeros in
        // the caller's assertion after 30 seconds.
        SpinWait.SpinUntil(() => { Frames(1); return opened.UnreadCount > 0; }, TimeSpan.FromSeconds(30));
        return (opened.CountUnread(MailCategory.News), opened.CountUnread(MailCategory.Personal), opened.CountUnread(MailCategory.Community), opened.CountUnread(MailCategory.Videos));
    }
}
