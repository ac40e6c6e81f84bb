using System.Net.NetworkInformation;
using Engine.Network;
using Game.Account.Connection;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Platform.Device;

namespace Game.Match.Network;

/// <summary>The client's side of the connection to a match.</summary>
/// <remarks>
/// Once connected, the client sends the player's id and access token. The server answers with the name of the arena and, after
/// <see cref="SendSceneLoaded"/>, sends the match.
/// </remarks>
public abstract partial class GameNetworkClient
{
    private readonly IPlayerCredentials _player;
    private bool _hasScene;

    protected GameNetworkClient(IPlayerCredentials player) => _player = player;

    public virtual string MatchId => "";

    public bool IsConnected => Client.IsConnected;

    /// <summary>Milliseconds between the connection and the message that the player is ready.</summary>
    protected virtual int DelayToStart => 0;

    [Dependency] protected static partial NetworkClient Client { get; }

    public abstract void Connect();

    /// <summary>Starts the client's match.</summary>
    public void Start() => Ready();

    /// <summary>Asks the server to admit the player.</summary>
    public virtual void Ready()
    {
        if (!Client.IsReady && Client.IsConnected)
            SendReadyLater();
    }

    /// <summary>Tells the server that the arena is loaded.</summary>
    public void SendSceneLoaded()
    {
        GameCore.LogSceneLoad("Sending Ready state");
        Client.Ready();
        Client.Send(new GameNetworkPlayerLoadedMsg(_player.AccessToken, _player.PublicId));
    }

    /// <summary>Leaves the match, after notifying the observers of the reason.</summary>
    public void Disconnect(DisconnectReason reason)
    {
        NotifyDisconnect(reason);
        Stop();
    }

    /// <summary>Leaves the match for good. The server closes the connection, and admits the player only to its next match.</summary>
    public void Leave() => Client.Send(new GameNetworkPlayerLeftMsg());

    /// <summary>Leaves the match and removes the observers.</summary>
    public void Stop()
    {
        UnregisterHandlers();
        _observers.Clear();
        Client.Disconnect();
        Client.DestroyObjects();
    }

    protected void RegisterHandlers()
    {
        UnregisterHandlers();
        Client.Connected += OnConnect;
        Client.Disconnected += OnDisconnect;
        Client.RegisterHandler<ErrorMessage>(OnError);
        Client.RegisterHandler<GameMatchFinishedMsg>(static (_, _) => { });
        Client.RegisterHandler<GameNetworkCommunicationMsg>(static (_, message) => OnCommunication(message));
        Client.RegisterHandler<SceneMessage>(OnScene);
        Client.RegisterHandler<GameNetworkPlayerWaitsMsg>((_, _) => NotifyWaiting());
    }

    protected virtual void OnError(NetworkConnection connection, ErrorMessage message)
    {
        NotifyError((MatchErrorType)message.Type);
        if (Client.IsConnected)
            Disconnect(DisconnectReason.ServerInternalError);
    }

    private static void OnCommunication(GameNetworkCommunicationMsg message)
    {
        if (message.Level == MsgLevel.Error)
            Log.Error($"<ServerMsg>{message.Msg}");
    }

    private void UnregisterHandlers()
    {
        Client.Connected -= OnConnect;
        Client.Disconnected -= OnDisconnect;
        Client.UnregisterHandler<ErrorMessage>();
        Client.UnregisterHandler<GameMatchFinishedMsg>();
        Client.UnregisterHandler<GameNetworkCommunicationMsg>();
        Client.UnregisterHandler<SceneMessage>();
        Client.UnregisterHandler<GameNetworkPlayerWaitsMsg>();
    }

    private void OnConnect(NetworkConnection connection)
    {
        Ready();
        NotifyConnect(connection.Address);
    }

    private void OnDisconnect() =>
        NotifyDisconnect(NetworkInterface.GetIsNetworkAvailable() ? DisconnectReason.ClosedConnection : DisconnectReason.NetworkUnreachable);

    private void OnScene(NetworkConnection connection, SceneMessage message)
    {
        if (_hasScene)
            return;

        _hasScene = true;
        NotifyScene(message.Name ?? "");
    }

    protected void SendReadyLater()
    {
        if (DelayToStart == 0)
            SendReady();
        else
            SendReadyAfterDelay(Client.Connection!).Forget();
    }

    private async Task SendReadyAfterDelay(NetworkConnection connection)
    {
        await GameTask.Delay(DelayToStart / 1000.0, Clock.Unscaled);
        if (connection.IsConnected)
            SendReady();
    }

    private void SendReady()
    {
        Client.Send(new GameNetworkPlayerReadyMsg(_player.AccessToken, _player.PublicId, BuildInfo.AppVersion));
    }
}
