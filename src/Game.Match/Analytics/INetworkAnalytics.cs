using Game.Match.Flow;
using Game.Match.Network;

namespace Game.Match.Analytics;

/// <summary>Takes in how the connections of match clients fare.</summary>
public interface INetworkAnalytics
{
    void ConnectingRoom(string address)
    {
    }

    void ConnectedRoom(string address)
    {
    }

    void DisconnectedRoom(DisconnectReason reason, MatchState state)
    {
    }

    void GameNetworkClientError(MatchErrorType error, MatchState state)
    {
    }
}
