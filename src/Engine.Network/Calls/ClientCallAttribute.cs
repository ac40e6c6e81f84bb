namespace Engine.Network;

/// <summary>A call from the server to every client that observes the object, the host's own included.</summary>
public sealed class ClientCallAttribute : RemoteCallAttribute;
