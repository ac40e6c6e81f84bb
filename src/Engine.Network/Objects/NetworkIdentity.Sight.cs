namespace Engine.Network;

/// <remarks>
/// A client may know an object and still not be told everything of it: what a private component changes waits for as
/// long as the client's player cannot see the object.
/// </remarks>
public sealed partial class NetworkIdentity
{
    [Dependency] private static partial NetworkServer Server { get; }

    private readonly HashSet<NetworkConnection> _unseenBy = [];

    /// <summary>On the server, an observer does not see the object for now.</summary>
    public bool IsUnseenBy(NetworkConnection observer) => _unseenBy.Count > 0 && _unseenBy.Contains(observer);

    /// <summary>On the server, hides the object's private components from an observer, or tells him all that he has missed.</summary>
    public void SetSeenBy(NetworkConnection observer, bool isSeen)
    {
        if (!isSeen)
            _unseenBy.Add(observer);
        else if (_unseenBy.Remove(observer))
            Server.SendMissed(this, observer);
    }

    /// <summary>Who no longer observes the object gets all of it anew when he does.</summary>
    internal void ForgetSightOf(NetworkConnection observer)
    {
        if (!_unseenBy.Remove(observer))
            return;

        foreach (var behaviour in Behaviours)
            behaviour.TakeMissed(observer);
    }
}
