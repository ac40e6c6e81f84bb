using Game.Account.Routes;
using Google.Protobuf;

namespace Game.LiveOps.Modules;

/// <summary>The connection by which the live-ops services reach the player, as far as the modules need it.</summary>
public interface IMetagameClient
{
    event EventHandler? OnConnected;
    event EventHandler? OnDisconnected;

    bool IsConnected();

    /// <summary>Hands over each of these pushes from now on.</summary>
    void Subscribe<T>(Push<T> push, Action<T> callback) where T : IMessage<T>, new();

    void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new();
}
