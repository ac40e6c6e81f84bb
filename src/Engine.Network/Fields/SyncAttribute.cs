using System.ComponentModel;

namespace Engine.Network;

/// <summary>The server's value of this property, or content of this synchronised object, reaches every observing client.</summary>
/// <remarks>
/// A method named On…Changing, or the one that <see cref="Hook"/> names, hears a new value before it is stored:
/// on clients and on a host, not on a dedicated server, and not for the state in which an object first appears.
/// </remarks>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class SyncAttribute : Attribute
{
    /// <summary>Another name of the method that hears new values.</summary>
    public string? Hook { get; init; }
}

/// <summary>Tells the compiler of another assembly how many change bits a class takes, those of its bases included.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
[EditorBrowsable(EditorBrowsableState.Never)]
public sealed class SyncFieldCountAttribute(int count) : Attribute
{
    public int Count { get; } = count;
}
