namespace Engine.Network;

public abstract partial class NetworkBehaviour
{
    private bool _knowsServer;
    private bool _knowsClient;
    private bool _knowsLocalPlayer;

    internal void NotifyStarts(NetworkIdentity identity)
    {
        if (identity.IsServer && !_knowsServer)
        {
            _knowsServer = true;
            Guard.Run(OnStartServer);
        }

        if (identity.IsClient && !_knowsClient)
        {
            _knowsClient = true;
            Guard.Run(OnStartClient);
        }

        if (identity.IsLocalPlayer && !_knowsLocalPlayer)
        {
            _knowsLocalPlayer = true;
            Guard.Run(OnStartLocalPlayer);
        }
    }

    internal void ForgetStarts() => _knowsServer = _knowsClient = _knowsLocalPlayer = false;
}
