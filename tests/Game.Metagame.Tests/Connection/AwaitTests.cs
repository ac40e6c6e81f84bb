/*
 * Checks that code which awaits a request runs on synchronously, before the call that completes
 * the answer returns. The test registers itself as the request sender, so its Send hands out one
 * pending task, which the test completes by hand. An answer with a code other than Ok reaches the
 * awaiting code as a RequestException.
 */
using Game.Account.Matches;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Connection;

public sealed partial class AwaitTests : RuntimeTest, IRequestSender
{
    /// <summary>
    /// Created without RunContinuationsAsynchronously; with that option, the assertion could run
    /// before the awaiting code.
    /// </summary>
    private readonly TaskCompletionSource<DefaultAnswer> _answer = new();

    [Dependency] private static partial IMatchRemote Matches { get; }

    /// <summary>Screens rely on this order: the next request is sent after the caches have changed.</summary>
    [Theory]
    [InlineData(QuenzaCodes.Ok, "answered")]
    [InlineData(QuenzaCodes.Conflict, QuenzaCodes.Conflict)]
    public void Whoever_awaits_runs_on_inside_the_call_that_brings_the_answer(string code, string heard)
    {
        Runtime.Set<IRequestSender>(this);
        var happened = "";
        Ask().Forget();
        _answer.SetResult(new DefaultAnswer { Code = code });
        Assert.Equal(heard, happened);

        async Task Ask()
        {
            try
            {
                await Matches.CreateMatch(new DefaultArgs());
                happened = "answered";
            }
            catch (RequestException refusal)
            {
                happened = refusal.Code;
            }
        }
    }

    public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new() => (Task<T>)(object)_answer.Task;
}
