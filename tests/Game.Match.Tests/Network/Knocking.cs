/*
 * Wraps one client of a match and writes down, as short texts in the order of arrival, what the
 * network client reports to its observers. Connect starts the connection and then adds this object
 * as the observer, so Heard stays empty until it is called.
 */
using Game.Match.Network;

namespace Game.Match.Tests.Network;

/// <summary>A client that tries to join a match, and the events that its screens get.</summary>
internal sealed class Knocking(MatchSide side, GameNetworkClientRemote client) : IGameNetworkClientObserver
{
    public MatchSide Side { get; } = side;

    public GameNetworkClientRemote Client { get; } = client;

    public List<string> Heard { get; } = [];

    public void Connect()
    {
        Client.Connect();
        Client.AddObserver(this);
    }

    public void OnNetworkClientConnect(string address) => Heard.Add("connected");

    public void OnNetworkClientDisconnect(DisconnectReason reason) => Heard.Add($"disconnected {reason}");

    public void OnNetworkClientError(MatchErrorType error) => Heard.Add($"error {error}");

    public void OnSceneChanged(string sceneName) => Heard.Add($"scene {sceneName}");
}
