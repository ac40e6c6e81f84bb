/*
 * Checks how a second start of the game hands a link to a game that already runs.
 * LinkInbox.Deliver looks for an open inbox in the shared folder and tells whether a game has
 * accepted the link; the handler given to each inbox decides that. An inbox opens in the
 * background, so tests repeat a delivery until it succeeds before they rely on it.
 */
using System.Collections.Concurrent;
using Thicket.Play;

namespace Thicket.Tests;

public sealed class LinkInboxTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("links").FullName;
    private readonly ConcurrentQueue<string> _followed = [];

    /// <summary>
    /// The deletion is not recursive and throws if the folder still has content, so inboxes must
    /// have cleaned up by then.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder);

    [Fact]
    public async Task A_game_that_runs_follows_links_to_its_own_server()
    {
        // Nobody listens yet, so the delivery reports failure instead of waiting.
        Assert.False(await LinkInbox.Deliver(_folder, "thicket://den/?m=ABC"));
        using (new LinkInbox(_folder, RoleOptions.Read(["den"], hasHost: true)!, Follow))
        {
            // The inbox opens on another thread.
            await Patience.Until(() => LinkInbox.Deliver(_folder, "thicket://den/?m=ABC"));

            // Another server, another port, another scheme and a plain second start are refused in
            // turn. The queue compared at the end shows that none of them reached the handler.
            Assert.False(await LinkInbox.Deliver(_folder, "thicket://desert/?m=ABC"));
            Assert.False(await LinkInbox.Deliver(_folder, "thicket://den:99/?m=ABC"));
            Assert.False(await LinkInbox.Deliver(_folder, "https://den/?m=ABC"));
            Assert.False(await LinkInbox.Deliver(_folder, LinkInbox.Again));
        }

        Assert.Equal(["thicket://den/?m=ABC"], _followed);
    }

    [Fact]
    public async Task Links_reach_the_game_of_their_server_while_another_one_is_open()
    {
        var ofDen = new ConcurrentQueue<string>();
        using (new LinkInbox(_folder, RoleOptions.Read(["den"], hasHost: true)!, (link, _) => { ofDen.Enqueue(link); return Task.FromResult(true); }))
        using (new LinkInbox(_folder, RoleOptions.Read(["desert"], hasHost: true)!, Follow))
        {
            await Patience.Until(() => LinkInbox.Deliver(_folder, "thicket://den/?m=ABC"));
            await Patience.Until(() => LinkInbox.Deliver(_folder, "thicket://desert/?m=DEF"));
        }

        Assert.Equal("thicket://den/?m=ABC", ofDen.Last());
        Assert.Equal(["thicket://desert/?m=DEF"], _followed);
    }

    [Fact]
    public async Task A_link_does_not_wait_for_another_that_the_game_has_not_followed_yet()
    {
        var first = new TaskCompletionSource<bool>();
        // The link that ends in ABC stays unanswered until the test completes first; others are
        // accepted at once.
        using (new LinkInbox(_folder, RoleOptions.Read(["den"], hasHost: true)!, (link, _) => link.EndsWith("ABC", StringComparison.Ordinal) ? first.Task : Task.FromResult(true)))
        {
            // Once this succeeds the inbox is open, so the next delivery can be tried once without
            // polling.
            await Patience.Until(() => LinkInbox.Deliver(_folder, "thicket://den/?m=DEF"));

            var waiting = LinkInbox.Deliver(_folder, "thicket://den/?m=ABC");
            Assert.True(await LinkInbox.Deliver(_folder, "thicket://den/?m=DEF"));
            Assert.False(waiting.IsCompleted);
            first.SetResult(true);
            Assert.True(await waiting);
        }
    }

    [Fact]
    public async Task Who_starts_the_game_again_finds_the_one_that_keeps_his_account()
    {
        using (new LinkInbox(_folder, RoleOptions.Read([], hasHost: false)!, Follow))
        {
            await Patience.Until(() => LinkInbox.Deliver(_folder, LinkInbox.Again));
        }

        Assert.Equal([LinkInbox.Again], _followed);
    }

    [Fact]
    public async Task Who_starts_the_game_again_while_it_ends_gets_another()
    {
        var isAsked = false;
        // The assignment yields true and the negation makes it false: the handler notes that it
        // was asked, and refuses.
        using (new LinkInbox(_folder, RoleOptions.Read([], hasHost: false)!, (_, _) => Task.FromResult(!(isAsked = true))))
        {
            await Patience.Until(async () =>
            {
                // The answer is false both while the inbox is still opening and after the refusal.
                // Only isAsked tells the two apart and ends the loop.
                Assert.False(await LinkInbox.Deliver(_folder, LinkInbox.Again));
                return isAsked;
            });
        }
    }

    private Task<bool> Follow(string link, CancellationToken patience)
    {
        _followed.Enqueue(link);
        return Task.FromResult(true);
    }
}
