namespace Engine.Network;

/// <summary>The base class of the three attributes for remote calls.</summary>
/// <remarks>
/// Mark a partial method without a body. When it is called, the method of the same name with the prefix "On" runs on the other side.
/// </remarks>
[AttributeUsage(AttributeTargets.Method)]
public abstract class RemoteCallAttribute : Attribute
{
    /// <summary>Channels 0 and 2 deliver all calls in order. Channels 1 and 3 are for calls that are soon repeated.</summary>
    /// <remarks>
    /// They may lose calls, and deliver them after everything else of the frame, even after the end of the object that they belong to.
    /// </remarks>
    public int Channel { get; init; }
}

/// <summary>A call from the client that owns the object to the server; on the server itself it runs at once.</summary>
public sealed class ServerCallAttribute : RemoteCallAttribute;

/// <summary>A call from the server to every client that observes the object, including the host's own.</summary>
public sealed class ClientCallAttribute : RemoteCallAttribute
{
    /// <summary>
    /// Whether observers that do not see the object are left out (see <see cref="NetworkIdentity.SetSeenBy"/>), because the call would
    /// reveal its place.
    /// </summary>
    public bool IsForViewers { get; init; }

    /// <summary>
    /// The name of the call that ends the effect of this one, or its own name if each call replaces the last one. Until then, clients that
    /// begin to observe the object receive this call, too. Without a name, only the present observers receive it.
    /// </summary>
    /// <remarks>The arguments do not change meanwhile, so they should tell when something ends and not how long it takes.</remarks>
    public string? LastsUntil { get; init; }
}

/// <summary>
/// A call from the server to one client: the <see cref="NetworkConnection"/> among the arguments, or the object's owner without one.
/// </summary>
public sealed class TargetCallAttribute : RemoteCallAttribute;

/// <summary>The direction of a remote call.</summary>
public enum RemoteCallKind
{
    /// <summary>From the object's owner to the server.</summary>
    Server,

    /// <summary>From the server to all observers.</summary>
    Client,

    /// <summary>From the server to one client.</summary>
    Target,
}
