using Game.Account.Routes;
using Google.Protobuf;

namespace Game.LiveOps.Modules;

/// <summary>The part of the metagame connection that the live-ops modules need.</summary>
public interface IMetagameClient
{
    event EventHandler? OnConnected;
    event EventHandler? OnDisconnected;

    bool IsConnected();

    /// <summary>Calls the callback for each push of this type from now on.</summary>
    void Subscribe<T>(Push<T> push, Action<T> callback) where T : IMessage<T>, new();

    void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new();
}
