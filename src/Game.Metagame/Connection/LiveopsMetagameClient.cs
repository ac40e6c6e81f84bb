using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>Forwards the server's pushes to the live-ops modules (adapter).</summary>
[Service<Game.LiveOps.Modules.IMetagameClient>]
public sealed partial class LiveopsMetagameClient : Game.LiveOps.Modules.IMetagameClient
{
    /// <remarks>Never raised. Subscriptions survive a reconnect, so nobody has to renew them.</remarks>
    public event EventHandler? OnConnected
    {
        add { }
        remove { }
    }

    /// <inheritdoc cref="OnConnected"/>
    public event EventHandler? OnDisconnected
    {
        add { }
        remove { }
    }

    [Dependency] private static partial IMetagameClient Client { get; }

    public bool IsConnected() => Client.IsConnected;

    public void Subscribe<T>(Push<T> push, Action<T> callback) where T : IMessage<T>, new() => Client.Subscribe(push, callback);

    public void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new() => Client.Unsubscribe(push);
}
