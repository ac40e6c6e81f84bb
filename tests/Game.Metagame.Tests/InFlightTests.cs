/*
 * Tests InFlight, which lets equal requests share one task until the answer is there. Ask wraps
 * Once and counts how often a request is really sent, while a TaskCompletionSource lets each test
 * decide when and how it is answered. The tests cover success, refusal, a request repeated from
 * inside itself, and disposal with requests still open.
 */
using Game.Account.Routes;

namespace Game.Metagame.Tests;

public sealed class InFlightTests : RuntimeTest
{
    private readonly InFlight _inFlight = new();
    private int _asked;

    [Fact]
    public async Task Whoever_wants_the_same_thing_before_the_answer_gets_the_same_answer()
    {
        var (first, second) = (new TaskCompletionSource<int>(), new TaskCompletionSource<int>());
        var one = Ask("pear", first);
        var other = Ask("apple", second);
        // The second source is ignored, since "pear" is already on its way; the count stays at 2.
        Assert.Same(one, Ask("pear", second));
        Assert.Equal(2, _asked);
        Assert.Equal(["pear", "apple"], _inFlight.Things);

        first.SetResult(7);
        Assert.Equal(7, await one);
        Assert.Equal(["apple"], _inFlight.Things);
        second.SetException(new RequestException(QuenzaCodes.Conflict));
        await Assert.ThrowsAsync<RequestException>(() => other);

        // A refused request can be repeated.
        Assert.Equal(7, await Ask("apple", first));
        Assert.Empty(_inFlight.Things);
    }

    /// <summary>
    /// The cache takes the price before the request is sent. A screen that observes the cache may then be tapped by a tutorial,
    /// which asks for the same thing again.
    /// </summary>
    [Fact]
    public void A_thing_is_on_its_way_before_anybody_hears_of_it()
    {
        Task<int>? again = null;
        var answer = new TaskCompletionSource<int>();
        var request = _inFlight.Once("pear", () =>
        {
            // Runs while Once is still calling this function. The entry must therefore exist
            // before the call, or the inner request would be sent too.
            again = Ask("pear", answer);
            return answer.Task;
        });
        Assert.Same(request, again);
        // Ask's own function never ran, as the inner call got the outer task.
        Assert.Equal(0, _asked);
    }

    [Fact]
    public async Task A_fault_behind_a_restart_of_the_game_is_logged()
    {
        var (answer, refused) = (new TaskCompletionSource<int>(), new TaskCompletionSource<int>());
        Task[] requests = [Ask("pear", answer), Ask("apple", refused)];
        // Ends the waiting for both callers, although neither answer has come.
        _inFlight.Dispose();
        foreach (var request in requests)
            await Assert.ThrowsAsync<RestartException>(() => request);

        // A late restart is expected and stays silent; another late fault has no caller left to
        // see it, so it must reach the log.
        refused.SetException(new RestartException());
        Assert.Empty(Logged);
        answer.SetException(new InvalidOperationException("worm"));
        Assert.Equal("InvalidOperationException: worm", Assert.Single(Logged).Text);
    }

    private Task<int> Ask(string thing, TaskCompletionSource<int> answer) => _inFlight.Once(thing, () =>
    {
        _asked++;
        return answer.Task;
    });
}
