namespace Engine.Network;

public abstract partial class NetworkBehaviour
{
    private bool _knowsServer;
    private bool _knowsClient;
    private bool _knowsLocalPlayer;

    /// <summary>
    /// Called on a client that receives the complete state only after the component has started, since it was attached later than its object.
    /// The change hooks are not called for that.
    /// </summary>
    protected internal virtual void OnLateState()
    {
    }

    internal void NotifyStarts(NetworkIdentity identity)
    {
        _identity = identity;
        if (identity.IsServer && !_knowsServer)
        {
            _knowsServer = true;
            Guard.Run(static behaviour => behaviour.OnStartServer(), this);
        }

        if (identity.IsClient && !_knowsClient)
        {
            _knowsClient = true;
            Guard.Run(static behaviour => behaviour.OnStartClient(), this);
        }

        if (identity.IsLocalPlayer && !_knowsLocalPlayer)
        {
            _knowsLocalPlayer = true;
            Guard.Run(static behaviour => behaviour.OnStartLocalPlayer(), this);
        }
    }

    internal void ForgetStarts()
    {
        _knowsServer = _knowsClient = _knowsLocalPlayer = false;
        ForgetCalls();
    }
}
