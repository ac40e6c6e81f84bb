namespace Engine.Network;

/// <summary>
/// A call from the server to one client: the <see cref="NetworkConnection"/> among the arguments, or without one the owner.
/// </summary>
public sealed class TargetCallAttribute : RemoteCallAttribute;
