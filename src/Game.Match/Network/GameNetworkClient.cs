using System.Net.NetworkInformation;
using Engine.Network;
using Game.Account.Connection;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Platform.Device;

namespace Game.Match.Network;

/// <summary>A player's side of the connection to a match.</summary>
/// <remarks>
/// Once connected, the client says who its player is. The server answers with the arena to load, and after
/// <see cref="SendSceneLoaded"/> with the match.
/// </remarks>
public abstract partial class GameNetworkClient
{
    private readonly IPlayerCredentials _player;
    private bool _hasScene;

    protected GameNetworkClient(IPlayerCredentials player) => _player = player;

    public virtual string MatchId => "";

    public bool IsConnected => Client.IsConnected;

    /// <summary>Milliseconds between the connection and the word that the player is ready.</summary>
    protected virtual int DelayToStart => 0;

    [Dependency] protected static partial NetworkClient Client { get; }

    public abstract void Connect();

    /// <summary>The client's match begins.</summary>
    public void Start() => Ready();

    /// <summary>Asks the server to let the player in.</summary>
    public virtual void Ready()
    {
        if (!Client.IsReady && Client.IsConnected)
            SendReadyLater();
    }

    /// <summary>Tells the server that the arena it named is there.</summary>
    public void SendSceneLoaded()
    {
        GameCore.LogSceneLoad("Sending Ready state");
        Client.Ready();
        Client.Send(new GameNetworkPlayerLoadedMsg(_player.AccessToken, _player.PublicId));
    }

    /// <summary>Leaves the match after telling the observers why.</summary>
    public void Disconnect(DisconnectReason reason)
    {
        NotifyDisconnect(reason);
        Stop();
    }

    /// <summary>Leaves the match for good. The server ends the connection, and lets the player into its next match only.</summary>
    public void Leave() => Client.Send(new GameNetworkPlayerLeftMsg());

    /// <summary>Leaves the match and forgets the observers.</summary>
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
