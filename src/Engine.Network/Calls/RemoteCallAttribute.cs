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
