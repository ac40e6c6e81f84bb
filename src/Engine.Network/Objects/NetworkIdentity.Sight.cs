namespace Engine.Network;

/// <remarks>
/// A client may observe an object without receiving everything about it: changes of private components are held back as long
/// as the client's player cannot see the object.
/// </remarks>
public sealed partial class NetworkIdentity
{
    [Dependency] private static partial NetworkServer Server { get; }

    private readonly HashSet<NetworkConnection> _unseenBy = [];

    /// <summary>On the server, whether an observer does not see the object at present.</summary>
    public bool IsUnseenBy(NetworkConnection observer) => _unseenBy.Count > 0 && _unseenBy.Contains(observer);

    /// <summary>On the server, holds back changes of private components from an observer, or sends it all that it has missed.</summary>
    public void SetSeenBy(NetworkConnection observer, bool isSeen)
    {
        if (!isSeen)
            _unseenBy.Add(observer);
        else if (_unseenBy.Remove(observer))
            Server.SendMissed(this, observer);
    }

    /// <summary>Clears the missed changes of a former observer, which receives the complete state if it observes the object again.</summary>
    internal void ForgetSightOf(NetworkConnection observer)
    {
        if (!_unseenBy.Remove(observer))
            return;

        foreach (var behaviour in Behaviours)
            behaviour.TakeMissed(observer);
    }
}
