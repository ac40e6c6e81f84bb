/*
 * Calls the gate through the client from IGate.Over, which sends over Path: arguments are
 * serialized, GateRoutes answers by route name, and the answer is parsed back. Path notes the
 * requests in Seen, so tests can compare what callers get with what was sent.
 */
using Game.Account.Routes;
using Protos;

namespace Game.Account.Tests.Routes;

public sealed class RouteTests
{
    private readonly Path _path = new(new Keeper("Ann", 7));

    private IGate Gate => IGate.Over(_path);

    [Fact]
    public async Task Handlers_answer_with_what_they_are_made_from()
    {
        Assert.Equal(QuenzaCodes.Ok, (await Gate.Knock(new DefaultArgs { Parameter = "Ann" })).Code);
        Assert.Equal(7u, (await Gate.TellTime()).TimestampUtc);
        // Enter names Created in its RefusesByCode, so this code reaches the caller as an answer.
        Assert.Equal(QuenzaCodes.Created, (await Gate.Enter(new DefaultArgs { Parameter = "new" })).Code);
        Assert.Equal(["test.gateHandler.knock", "test.gateHandler.tellTime", "test.gateHandler.open"], _path.Seen.Select(static request => request.Route));
    }

    /// <summary>Callers need not know whether a route refuses by an error or by a code in its answer.</summary>
    [Fact]
    public async Task A_refusal_is_the_same_exception_whichever_way_it_comes()
    {
        var bob = new DefaultArgs { Parameter = "Bob" };
        foreach (var ask in (Func<DefaultArgs, Task>[])[Gate.Knock, Gate.Enter, Gate.Pay])
            Assert.Equal(QuenzaCodes.Banned, (await Assert.ThrowsAsync<RequestException>(() => ask(bob))).Code);

        // Knock throws inside Answer, so its entry stays at error; Enter and Pay carry Banned in
        // an answer, which the client turns into the exception.
        Assert.Equal(["error", QuenzaCodes.Banned, QuenzaCodes.Banned], _path.Seen.Select(static request => request.Answer));
    }

    /// <summary>
    /// Enter is reached as open, so its method name is no route; the lone byte FF is a cut-off
    /// varint.
    /// </summary>
    [Theory]
    [InlineData("test.gateHandler.enter", "", QuenzaCodes.NotFound)]
    [InlineData("test.gateHandler.knock", "FF", "QOR-400")]
    public async Task Nonsense_is_refused(string route, string request, string code) =>
        Assert.Equal(code, (await Assert.ThrowsAsync<RequestException>(() => new GateRoutes().Answer(route, Convert.FromHexString(request), new Keeper("", 0)))).Code);
}
