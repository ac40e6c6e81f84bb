namespace Engine.Network;

/// <summary>Thrown for invalid data from a peer; the message is then refused.</summary>
public sealed class WireException(string message, Exception? inner = null) : Exception(message, inner);
