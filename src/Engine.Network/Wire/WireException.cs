namespace Engine.Network;

/// <summary>Says that data from a peer cannot be read; it costs the sender that one message.</summary>
public sealed class WireException(string message, Exception? inner = null) : Exception(message, inner);
