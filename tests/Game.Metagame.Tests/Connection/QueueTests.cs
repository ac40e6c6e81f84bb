/*
 * Checks in which order the request queue sends, repeats, cancels and reports requests, and when
 * it fetches the account anew. Line stands in for the connection: it records the name of each
 * request sent and leaves its answer open until the test answers, refuses or drops it. Truth
 * stands in for the account service and counts how often it is asked. Ask sends a named request by
 * one of the routes below and notes its outcome in _heard, together with the number of requests
 * sent by then. The tests compare these records, so the order of the calls in a test is what it
 * examines.
 */
using Game.Account.Players;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Connection;

public sealed class QueueTests : CacheTest
{
    private static readonly Route Plain = new("plain");
    /// <summary>
    /// A failure that is no refusal ends the connection and clears the queue. If such a request is
    /// itself cancelled while waiting, its caller gets a RequestException with QOR-412 instead of a
    /// cancellation.
    /// </summary>
    private static readonly Route Panicking = new("panicking") { Panics = true, TellsWhenCancelled = true };
    /// <summary>
    /// The answer carries its own code, and one that is not accepted reaches the caller as a
    /// RequestException, though the task on the line succeeded.
    /// </summary>
    private static readonly Route Coded = new Route<DefaultAnswer>("coded") { Panics = true, Accepted = [QuenzaCodes.Ok], ReadCode = static answer => answer.Code };
    /// <summary>
    /// Its answer brings state from the server, so it is asked again if another request that may
    /// change something was made meanwhile.
    /// </summary>
    private static readonly Route Refreshing = new("refreshing") { Refreshes = true };
    /// <summary>
    /// Leaves at once, past the queue, and can be cancelled without anything to undo.
    /// </summary>
    private static readonly Route Aside = new("aside") { IsOffQueue = true, ChangesNothing = true };

    /// <summary>
    /// Also leaves at once, but may change the account, so a panic does not cancel it once it is
    /// sent.
    /// </summary>
    private static readonly Route DeedAside = new("deed aside") { IsOffQueue = true };

    private readonly Line _line = new();
    private readonly Truth _truth = new();
    /// <summary>
    /// One entry for each outcome, such as "a QOR-200, 2 sent", in the order in which callers learn
    /// of them.
    /// </summary>
    private readonly List<string> _heard = [];

    public QueueTests()
    {
        Runtime.Set<IMetagameClient>(_line);
        Runtime.Set<IAccounts>(_truth);
        _ = Caches;
    }

    /// <summary>
    /// The cast gives access to holding, resuming and clearing, which the tests call directly.
    /// </summary>
    private MetagameClientQueue Queue => (MetagameClientQueue)Runtime.Get<IRequestSender>();

    [Fact]
    public void Requests_leave_one_after_the_other()
    {
        Ask("a", Plain);
        Ask("b", Plain);
        Ask("c", Plain);
        Ask("d", Aside);
        Assert.Equal(["a", "d"], _line.Sent);

        // No frame has to run: completing the source continues the queue at once, so the next
        // request has left when Answer returns.
        _line.Answer("a");
        Assert.Equal(["a", "d", "b"], _line.Sent);
        _line.Refuse("b", QuenzaCodes.Conflict);
        Assert.Equal(["a", "d", "b", "c"], _line.Sent);
        _line.Answer("c");
        _line.Answer("d");
        // Callers hear of an answer before the next request is sent, and of a refusal after it.
        Assert.Equal(["a QOR-200, 2 sent", "b QOR-409, 4 sent", "c QOR-200, 4 sent", "d QOR-200, 4 sent"], _heard);
    }

    [Fact]
    public void A_panic_leaves_nothing_waiting_but_what_the_server_may_have_done()
    {
        Ask("a", Panicking);
        Ask("b", Plain);
        Ask("c", Panicking);
        Ask("d", Aside);
        Ask("e", DeedAside);
        _line.Refuse("a", QuenzaCodes.Internal);
        // Those waiting are ended before the caller of "a" hears of the failure. "e" is missing
        // because it was sent and may have changed the account.
        Assert.Equal(["b cancelled, 3 sent", "c QOR-412, 3 sent", "d cancelled, 3 sent", "a QOR-500, 3 sent"], _heard);
        Assert.Equal((1, QuenzaCodes.Internal), (_line.Disconnections, _line.Reason));

        // The answers to the cancelled requests come too late to matter.
        _line.Refuse("d", QuenzaCodes.Conflict);
        // "e" was not cancelled, so its caller still hears the answer.
        _line.Answer("e");
        Ask("f", Plain);
        Assert.Equal(["a", "d", "e", "f"], _line.Sent);
        Assert.Equal("e QOR-200, 3 sent", _heard[^1]);
    }

    /// <summary>The server has changed nothing, but the client shows the requested change already, so it fetches the account.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_refusal_is_no_lost_connection(bool isByCode)
    {
        Ask("a", isByCode ? Coded : Panicking);
        Ask("b", Plain);
        if (isByCode)
            _line.Answer("a", QuenzaCodes.Conflict);
        else
            _line.Refuse("a", QuenzaCodes.Conflict);

        _line.Answer("b");
        // The numbers of sent requests are cut off; only the outcomes and their order count here.
        Assert.Equal(["a QOR-409", "b QOR-200"], _heard.Select(static line => line.Split(',')[0]));
        Assert.Equal((0, 1), (_line.Disconnections, _truth.Asked));
    }

    /// <summary>A login loads only a part of the account.</summary>
    [Fact]
    public void Changes_that_were_cancelled_are_undone_by_loading_the_whole_account_once()
    {
        // This request changes nothing, so cancelling it leaves nothing to undo and the account is
        // not asked for.
        Ask("a", Aside);
        Queue.ClearAllRequests();
        Queue.UndoCancelled();
        Assert.Equal(0, _truth.Asked);

        Ask("b", Plain);
        Queue.ClearAllRequests();
        Queue.UndoCancelled();
        // The first call has already dealt with the cancelled change, so the second asks for
        // nothing.
        Queue.UndoCancelled();
        Assert.Equal(1, _truth.Asked);
    }

    [Fact]
    public void What_nobody_answered_is_sent_again_once_the_player_is_loaded()
    {
        Ask("a", Plain);
        Ask("b", Plain);
        Ask("c", Aside);
        Ask("d", Aside);
        // A dropped request stays with the queue and its caller hears nothing. "d" is still open
        // and is therefore not repeated on resuming.
        _line.Drop("a");
        _line.Drop("c");
        Ask("e", Plain);
        Assert.Equal(["a", "c", "d"], _line.Sent);

        Queue.ResumeRequests();
        Assert.Equal(["a", "c", "d", "a", "c"], _line.Sent);
        _line.Answer("a");
        // "b" was behind "a" and leaves only once the repeated "a" is answered; "e" waits in turn.
        Assert.Equal("b", _line.Sent[^1]);
        Assert.Equal(["a QOR-200, 5 sent"], _heard);
    }

    /// <summary>The loading screen covers the menus until the changes are complete.</summary>
    [Fact]
    public void Changes_do_not_wait_for_other_requests_after_a_lost_line()
    {
        Ask("a", Refreshing);
        Ask("b", Plain);
        Ask("c", Refreshing);
        Ask("d", Plain);
        _line.Drop("a");
        Queue.HoldRequests();
        // Catching up passes over the refreshing "a" and "c" and sends "b" and "d", one after the
        // other.
        var changes = Queue.CatchUp(CancellationToken.None);
        _line.Answer("b");
        _line.Answer("d");
        // Asked while catching up, "e" becomes part of it: the task completes only after its
        // answer.
        Ask("e", Plain);
        Frames(1);
        Assert.False(changes.IsCompleted);
        _line.Answer("e");
        Frames(1);
        Assert.True(changes.IsCompletedSuccessfully);
        Assert.Equal(["a", "b", "d", "e"], _line.Sent);

        Queue.ResumeRequests();
        _line.Answer("a");
        // After the four requests sent so far, the refreshing ones follow in their old order.
        Assert.Equal(["a", "c"], _line.Sent[4..]);
    }

    [Fact]
    public void An_answer_that_does_not_know_what_was_done_meanwhile_is_fetched_anew()
    {
        Ask("a", Refreshing);
        Ask("b", Refreshing);
        _line.Answer("a");
        Ask("c", Plain);
        Ask("d", Refreshing);
        // "c" was asked while "b" was under way, so this answer may lack its change. "b" is kept
        // from its caller and sent again after "c", before "d".
        _line.Answer("b");
        _line.Answer("c");
        _line.Answer("b");
        _line.Answer("d");
        Assert.Equal(["a", "b", "c", "b", "d"], _line.Sent);
        Assert.Equal(["a QOR-200, 1 sent", "c QOR-200, 3 sent", "b QOR-200, 4 sent", "d QOR-200, 5 sent"], _heard);
    }

    [Fact]
    public void Nothing_is_asked_in_silence()
    {
        _line.IsSilenced = true;
        // Asked in silence, a request is cancelled at once, not kept for later.
        Ask("a", Plain);
        Ask("b", Aside);
        _line.IsSilenced = false;
        Ask("c", Plain);
        Assert.Equal(["c"], _line.Sent);
        Assert.Equal(["a cancelled, 0 sent", "b cancelled, 0 sent"], _heard);
    }

    [Fact]
    public void What_was_asked_before_a_match_leaves_after_it()
    {
        Ask("a", Plain);
        Ask("b", Plain);
        _line.IsSilenced = true;
        // The answer to "a" would let "b" leave, but the silence holds it back. Unlike a request
        // asked in silence, "b" is kept and leaves in a frame after the silence ends.
        _line.Answer("a");
        Frames(2);
        Assert.Equal(["a"], _line.Sent);

        _line.IsSilenced = false;
        Frames(2);
        Assert.Equal(["a", "b"], _line.Sent);
    }

    [Fact]
    public void An_account_that_is_old_when_it_comes_is_fetched_again()
    {
        var refresh = Runtime.Get<AccountRefresh>();
        // Keeps the first fetch open until the test completes it.
        _truth.Answer = new TaskCompletionSource<AccountSections>();
        var first = refresh.Fetch();
        var second = refresh.Fetch(); // for the same reason as the first one
        Frames(1);
        // A frame later the open fetch may be too old for this caller, so a second one must
        // follow, but not before the first has returned.
        var third = refresh.Fetch();
        Assert.Equal(1, _truth.Asked);

        _truth.Answer.SetResult(new AccountSections());
        Frames(1);
        Assert.True(first.IsCompletedSuccessfully && second.IsCompletedSuccessfully && third.IsCompletedSuccessfully);
        // The source is already complete, so the second fetch returns at once: three callers, two
        // fetches.
        Assert.Equal(2, _truth.Asked);
    }

    [Fact]
    public void An_account_that_did_not_know_of_a_deed_beside_the_queue_is_fetched_again()
    {
        Ask("a", DeedAside);
        Ask("b", Aside);
        Runtime.Get<AccountRefresh>().Fetch().Forget();
        // This one changes nothing, so its answer does not make the fetched account outdated. The
        // answer to "a" does, since "a" was open during the fetch.
        _line.Answer("b");
        Assert.Equal(1, _truth.Asked);
        _line.Answer("a");
        Assert.Equal(2, _truth.Asked);
    }

    private void Ask(string name, Route route)
    {
        // Listen runs up to its first await before Ask returns, so the request is already with the
        // queue.
        Listen().Forget();

        async Task Listen()
        {
            try
            {
                var answer = await Queue.Send<DefaultAnswer>(route, new DefaultArgs { Parameter = name });
                Hear(answer.Code);
            }
            catch (RequestException failure)
            {
                Hear(failure.Code);
            }
            catch (OperationCanceledException)
            {
                Hear("cancelled");
            }
        }

        void Hear(string what) => _heard.Add($"{name} {what}, {_line.Sent.Count} sent");
    }

    /// <summary>A connection whose answers the test gives.</summary>
    private sealed class Line : IMetagameClient
    {
        /// <summary>
        /// By name. Sending a name again replaces its source, so Answer always completes the latest
        /// sending; a name that was never sent throws.
        /// </summary>
        private readonly Dictionary<string, TaskCompletionSource<DefaultAnswer>> _open = [];

        public event Action<ConnectionEvent, RequestException?>? Changed
        {
            add { }
            remove { }
        }

        public List<string> Sent { get; } = [];
        public int Disconnections { get; private set; }
        public string? Reason { get; private set; }
        public bool IsConnected { get; set; } = true;
        public bool IsDisposed => false;
        public bool IsSilenced { get; set; }

        public void Answer(string name, string code = QuenzaCodes.Ok) => _open[name].SetResult(new DefaultAnswer { Code = code });
        public void Refuse(string name, string code) => _open[name].SetException(new RequestException(code));
        /// <summary>
        /// A cancelled task is how the queue learns that the line was lost before an answer came.
        /// </summary>
        public void Drop(string name) => _open[name].SetCanceled();

        public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
        {
            var name = ((DefaultArgs)args).Parameter;
            Sent.Add(name);
            // The cast holds only for DefaultAnswer, the answer type of every request made by Ask.
            return (Task<T>)(object)(_open[name] = new TaskCompletionSource<DefaultAnswer>()).Task;
        }

        public void ForceDisconnect(RequestException? reason = null) => (Disconnections, Reason) = (Disconnections + 1, reason?.Code);
        public void Connect() => throw new NotSupportedException();
        public void Reconnect() => throw new NotSupportedException();
        public void Disconnect() => throw new NotSupportedException();
        public Task<ulong> HealthCheck() => throw new NotSupportedException();

        public void Subscribe<T>(Push<T> push, Action<T> handler) where T : IMessage<T>, new()
        {
        }

        public void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new()
        {
        }

        public void Dispose()
        {
        }
    }

    private sealed class Truth : IAccounts
    {
        public int Asked { get; private set; }
        /// <summary>
        /// Null lets each fetch complete at once with empty sections.
        /// </summary>
        public TaskCompletionSource<AccountSections>? Answer { get; set; }

        public Task<AccountSections> GetSections(AccountSectionsArgs args)
        {
            Asked++;
            return Answer?.Task ?? Task.FromResult(new AccountSections());
        }

        public Task<DefaultAnswer> ErasePlayerAccount() => throw new NotSupportedException();
    }
}
