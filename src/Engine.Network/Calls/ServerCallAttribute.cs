namespace Engine.Network;

/// <summary>A call from the client that owns the object to the server; on the server itself it runs at once.</summary>
public sealed class ServerCallAttribute : RemoteCallAttribute;
