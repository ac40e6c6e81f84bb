using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Network;

/// <summary>Lets several parts of a match subscribe to one kind of message, independently of each other.</summary>
/// <remarks>Handlers receive the messages to the server if it runs in this program, and otherwise those to the client.</remarks>
public sealed partial class MatchConnector
{
    [Dependency] private partial NetworkServer Server { get; }
    [Dependency] private partial NetworkClient Client { get; }

    private readonly Dictionary<Type, (Delegate Handlers, Action Disconnect)> _listeners = [];

    public void RegisterHandler<T>(Action<NetworkConnection, T> handler) where T : IWireRecord<T> =>
        _listeners[typeof(T)] = _listeners.TryGetValue(typeof(T), out var known)
            ? known with { Handlers = Delegate.Combine(known.Handlers, handler) }
            : (handler, Connect<T>());

    /// <summary>Removes the latest subscription of a handler; false when there is none.</summary>
    public bool UnregisterHandler<T>(Action<NetworkConnection, T> handler) where T : IWireRecord<T>
    {
        if (!_listeners.TryGetValue(typeof(T), out var known))
            return false;

        var left = Delegate.Remove(known.Handlers, handler);
        if (left == null)
            return UnregisterHandler(typeof(T));

        _listeners[typeof(T)] = known with { Handlers = left };
        return left != known.Handlers;
    }

    /// <summary>Removes all subscriptions to a kind of message; false when there are none.</summary>
    public bool UnregisterHandler(Type message)
    {
        if (!_listeners.Remove(message, out var known))
            return false;

        known.Disconnect();
        return true;
    }

    /// <summary>Registers for a kind of message, on the server or on the client. Returns the action that unregisters it.</summary>
    private Action Connect<T>() where T : IWireRecord<T>
    {
        if (GameCore.IsServer)
        {
            Server.RegisterHandler<T>(Dispatch);
            return () => Server.UnregisterHandler<T>();
        }

        Client.RegisterHandler<T>(Dispatch);
        return () => Client.UnregisterHandler<T>();
    }

    private void Dispatch<T>(NetworkConnection connection, T message)
    {
        if (_listeners.TryGetValue(typeof(T), out var known))
            ((Action<NetworkConnection, T>)known.Handlers)(connection, message);
    }
}
