using System.ComponentModel;

namespace Engine.Network;

/// <summary>
/// Synchronises the value of a property, or the content of an <see cref="ISyncObject"/>, from the server to every observing client.
/// </summary>
/// <remarks>
/// A method named On…Changing, or the one named by <see cref="Hook"/>, receives a new value before it is stored. It runs on clients
/// and on a host, but not on a dedicated server, and not for the initial state of an object.
/// </remarks>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class SyncAttribute : Attribute
{
    /// <summary>Another name for the method that receives new values.</summary>
    public string? Hook { get; init; }
}

/// <summary>States the number of a class's change bits, including its base classes, for generated code in other assemblies.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
[EditorBrowsable(EditorBrowsableState.Never)]
public sealed class SyncFieldCountAttribute(int count) : Attribute
{
    public int Count { get; } = count;
}
