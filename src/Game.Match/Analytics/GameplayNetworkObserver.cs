using Game.Match.Flow;
using Game.Match.Network;

namespace Game.Match.Analytics;

/// <summary>Reports how a match client's connection fares, and how far the match was.</summary>
public sealed class GameplayNetworkObserver(INetworkAnalytics analytics) : IGameNetworkClientObserver, IMatchRefereeObserver
{
    private MatchState _currentMatchState = MatchState.Uninitialized;

    public void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer) => _currentMatchState = newState;

    public void OnNetworkClientStartConnection(string address) => analytics.ConnectingRoom(address);

    public void OnNetworkClientConnect(string address) => analytics.ConnectedRoom(address);

    /// <summary>That a client leaves a match which is over is no news.</summary>
    public void OnNetworkClientDisconnect(DisconnectReason reason)
    {
        if (!_currentMatchState.HasFinished())
            analytics.DisconnectedRoom(reason, _currentMatchState);
    }

    public void OnNetworkClientError(MatchErrorType error) => analytics.GameNetworkClientError(error, _currentMatchState);
}
