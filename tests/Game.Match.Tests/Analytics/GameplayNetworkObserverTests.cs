/*
 * Feeds disconnects and one change of state straight into an observer and compares what its
 * analytics reported, as recorded by Heard.
 */
using Game.Match.Analytics;
using Game.Match.Flow;
using Game.Match.Network;
using Game.Testing;

namespace Game.Match.Tests.Analytics;

public sealed class GameplayNetworkObserverTests : RuntimeTest
{
    [Theory]
    [InlineData(MatchState.Running, "ClosedConnection Running")]
    [InlineData(MatchState.Finish, "")]
    [InlineData(MatchState.Shutdown, "")]
    public void Leaving_is_news_only_while_the_match_goes_on(MatchState state, string reported)
    {
        // The recorder subscribes first, since it hears only events logged after that.
        var heard = new Heard("DisconnectedRoom", "Reason", "MatchState");
        var observer = new GameplayNetworkObserver();
        observer.OnNetworkClientDisconnect(DisconnectReason.NetworkUnreachable);
        observer.OnMatchStateChange(MatchState.Lobby, state, isServer: false);
        observer.OnNetworkClientDisconnect(DisconnectReason.ClosedConnection);
        // The first disconnect comes before any state is known and is reported in every row. An
        // empty expectation adds no second entry.
        Assert.Equal(["NetworkUnreachable Uninitialized", .. reported.Split('|', StringSplitOptions.RemoveEmptyEntries)], heard.Events);
    }
}
