using Engine;
using Engine.Network;
using Game.Foundation;

namespace Game.Match.Network;

/// <summary>A player's side of the connection to a match.</summary>
public abstract class GameNetworkClient
{
    private readonly HashSet<IGameNetworkClientObserver> _observers = [];

    public virtual string MatchId => "";

    public abstract void Connect();

    public void AddObserver(IGameNetworkClientObserver observer) => _observers.Add(observer);

    public void RemoveObserver(IGameNetworkClientObserver observer) => _observers.Remove(observer);

    /// <summary>Leaves the match after telling the observers why.</summary>
    public void Disconnect(DisconnectReason reason)
    {
        ObservabilityToolsWrapper.Log($"GameNetworkClient::OnDisconnect - {reason}");
        foreach (var observer in _observers.ToArray())
            observer.OnNetworkClientDisconnect(reason);

        Stop();
    }

    /// <summary>Leaves the match and forgets the observers.</summary>
    public void Stop()
    {
        _observers.Clear();
        var client = Runtime.Current.Get<NetworkClient>();
        client.Disconnect();
        client.DestroyObjects();
    }
}
