namespace Game.Match.Network;

/// <summary>Follows the connection of a match client.</summary>
public interface IGameNetworkClientObserver
{
    void OnNetworkClientDisconnect(DisconnectReason reason);
}
