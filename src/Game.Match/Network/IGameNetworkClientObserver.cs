namespace Game.Match.Network;

/// <summary>Observes the connection of a match client.</summary>
public interface IGameNetworkClientObserver
{
    void OnNetworkClientStartConnection(string address)
    {
    }

    void OnNetworkClientConnect(string address)
    {
    }

    void OnNetworkClientDisconnect(DisconnectReason reason)
    {
    }

    void OnNetworkClientError(MatchErrorType error)
    {
    }

    /// <summary>Called when the match has no place for the player. The server closes the connection when the match ends.</summary>
    void OnWaitForNextMatch()
    {
    }

    /// <summary>Called when the server has named the arena to load.</summary>
    void OnSceneChanged(string sceneName)
    {
    }
}
