namespace Engine.Network;

/// <summary>What the three kinds of remote calls have in common.</summary>
/// <remarks>
/// Mark a partial method without a body; the method of the same name with "On" before it runs at the other end.
/// </remarks>
[AttributeUsage(AttributeTargets.Method)]
public abstract class RemoteCallAttribute : Attribute
{
    /// <summary>0 and 2 deliver reliably and in order, 1 and 3 may lose calls.</summary>
    public int Channel { get; init; }
}

/// <summary>A call from the client that owns the object to the server; on the server itself it runs at once.</summary>
public sealed class ServerCallAttribute : RemoteCallAttribute;

/// <summary>A call from the server to every client that observes the object, the host's own included.</summary>
public sealed class ClientCallAttribute : RemoteCallAttribute
{
    /// <summary>Leaves out who does not see the object, see <see cref="NetworkIdentity.SetSeenBy"/>: the call would tell him where it is.</summary>
    public bool IsForViewers { get; init; }
}

/// <summary>
/// A call from the server to one client: the <see cref="NetworkConnection"/> among the arguments, or without one the owner.
/// </summary>
public sealed class TargetCallAttribute : RemoteCallAttribute;

/// <summary>Who calls whom.</summary>
public enum RemoteCallKind
{
    /// <summary>The owner calls the server.</summary>
    Server,

    /// <summary>The server calls all observers.</summary>
    Client,

    /// <summary>The server calls one client.</summary>
    Target,
}
