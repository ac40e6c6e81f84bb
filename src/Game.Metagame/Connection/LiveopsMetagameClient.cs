using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Metagame.Connection;

/// <summary>Brings the live-ops modules what the server says unasked, over the player's own connection (adapter).</summary>
[Service<Game.LiveOps.Modules.IMetagameClient>]
public sealed partial class LiveopsMetagameClient : Game.LiveOps.Modules.IMetagameClient
{
    /// <remarks>Nobody has to begin anew when the connection does: who has subscribed once hears on.</remarks>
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
