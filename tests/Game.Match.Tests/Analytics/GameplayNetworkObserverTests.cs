using Game.Match.Analytics;
using Game.Match.Flow;
using Game.Match.Network;

namespace Game.Match.Tests.Analytics;

public sealed class GameplayNetworkObserverTests : INetworkAnalytics
{
    private readonly List<string> _reported = [];

    [Theory]
    [InlineData(MatchState.Running, "ClosedConnection Running")]
    [InlineData(MatchState.Finish, "")]
    [InlineData(MatchState.Shutdown, "")]
    public void Leaving_is_news_only_while_the_match_goes_on(MatchState state, string reported)
    {
        var observer = new GameplayNetworkObserver(this);
        observer.OnNetworkClientDisconnect(DisconnectReason.NetworkUnreachable);
        observer.OnMatchStateChange(MatchState.Lobby, state, isServer: false);
        observer.OnNetworkClientDisconnect(DisconnectReason.ClosedConnection);
        Assert.Equal(["NetworkUnreachable Uninitialized", .. reported.Split('|', StringSplitOptions.RemoveEmptyEntries)], _reported);
    }

    void INetworkAnalytics.DisconnectedRoom(DisconnectReason reason, MatchState state) => _reported.Add($"{reason} {state}");
}
