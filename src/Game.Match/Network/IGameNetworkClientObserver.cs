namespace Game.Match.Network;

/// <summary>Follows the connection of a match client.</summary>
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

    /// <summary>The server's match has no place any more; its end ends the connection, too.</summary>
    void OnWaitForNextMatch()
    {
    }

    /// <summary>The server names the arena to load.</summary>
    void OnSceneChanged(string sceneName)
    {
    }
}
