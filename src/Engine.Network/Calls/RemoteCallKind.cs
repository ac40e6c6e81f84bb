namespace Engine.Network;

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
