/*
 * Sends requests through the injected interfaces, the queue and a connected client to a handler on
 * the server's side, and checks what comes back. The base class's Answers passes each route and
 * its arguments to TowerRoutes, which leads them to TowerHandler with a Tower as its state. One
 * answer carries a value, one is a refusal and one a plain success.
 */
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Protos;

namespace Game.Metagame.Tests.Connection;

public sealed partial class WholeWayTests : ConnectionTest
{
    [Dependency] private static partial IConnectionHealth Health { get; }
    [Dependency] private static partial IMatchRemote Matches { get; }

    /// <summary>A request goes from a feature's route to the server's handler, and its answer comes back.</summary>
    [Fact]
    public void Routes_lead_through_the_queue_to_handlers_and_back()
    {
        Runtime.Set<IMetagameClient>(Client);
        var routes = new TowerRoutes();
        // The time 7 exists only here, so finding it in the health check's answer proves that the
        // handler was reached.
        Answers = (route, args) => routes.Answer(route, args, new Tower(Time: 7));
        Connect();
        Assert.Equal(7u, Wait(Health.HealthCheck()).TimestampUtc);
        var refused = Matches.CreateMatch(new DefaultArgs { Parameter = "m" });
        Until(() => refused.IsCompleted);
        Assert.Equal(QuenzaCodes.Conflict, Assert.IsType<RequestException>(refused.Exception!.InnerException).Code);
        Assert.Equal(QuenzaCodes.Ok, Wait(Matches.StartMatch(new StartMatchArgs())).Code);
        // The refusal in between must not have ended the connection.
        Assert.True(Client.IsConnected);
    }
}

internal sealed record Tower(ulong Time);

internal sealed class TowerHandler(Tower tower) : IConnectionHealth, IMatchRemote
{
    public async Task<TimestampUTCAnswer> HealthCheck() => new() { TimestampUtc = tower.Time };
    /// <summary>
    /// Throws before there is a task, so the dispatcher has to turn an exception from the call
    /// itself into a refusal with this code.
    /// </summary>
    public Task<DefaultAnswer> CreateMatch(DefaultArgs matchId) => throw new RequestException(QuenzaCodes.Conflict);
    public async Task<DefaultAnswer> StartMatch(StartMatchArgs args) => new();
    public async Task<DefaultAnswer> FinishMatch(FinishMatchArgs args) => new();
    public async Task<PlayerExitAnswer> PlayerExitRoom(PlayerExitArgs result) => new();
}

[Handlers] internal sealed partial class TowerRoutes : Dispatcher<Tower>;
