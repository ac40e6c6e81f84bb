/*
 * Passes connection events on to the registered observers, synchronously and in no fixed order,
 * until Stop empties the set; Disconnect therefore notifies before it stops.
 */
using Game.Platform.Reporting;

namespace Game.Match.Network;

/// <remarks>Observers may be added and removed while they are notified.</remarks>
public abstract partial class GameNetworkClient
{
    /// <summary>
    /// As a set, it notifies an observer added twice only once, and one removal is enough.
    /// </summary>
    private readonly HashSet<IGameNetworkClientObserver> _observers = [];

    public void AddObserver(IGameNetworkClientObserver observer) => _observers.Add(observer);

    public void RemoveObserver(IGameNetworkClientObserver observer) => _observers.Remove(observer);

    /// <summary>Notifies the observers that the client tries to connect.</summary>
    public void StartConnection(string address)
    {
        // The copy is needed because adding to the set during the loop would throw. An observer
        // removed meanwhile still gets this call.
        foreach (var observer in _observers.ToArray())
            observer.OnNetworkClientStartConnection(address);
    }

    private void NotifyConnect(string address)
    {
        foreach (var observer in _observers.ToArray())
            observer.OnNetworkClientConnect(address);
    }

    /// <summary>
    /// After an error on an open connection, this follows NotifyError with ServerInternalError.
    /// </summary>
    private void NotifyDisconnect(DisconnectReason reason)
    {
        ObservabilityToolsWrapper.Log($"GameNetworkClient::OnDisconnect - {reason}");
        foreach (var observer in _observers.ToArray())
            observer.OnNetworkClientDisconnect(reason);
    }

    private void NotifyError(MatchErrorType error)
    {
        ObservabilityToolsWrapper.Log($"GameNetworkClient::OnError - {error}");
        foreach (var observer in _observers.ToArray())
            observer.OnNetworkClientError(error);
    }

    private void NotifyWaiting()
    {
        foreach (var observer in _observers.ToArray())
            observer.OnWaitForNextMatch();
    }

    /// <summary>
    /// Reached only for the client's first scene message; a null name arrives as "".
    /// </summary>
    private void NotifyScene(string sceneName)
    {
        foreach (var observer in _observers.ToArray())
            observer.OnSceneChanged(sceneName);
    }
}
