using System.ComponentModel;

namespace Engine.Network;

/// <summary>Tells the compiler of another assembly how many change bits a class takes, those of its bases included.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
[EditorBrowsable(EditorBrowsableState.Never)]
public sealed class SyncFieldCountAttribute(int count) : Attribute
{
    public int Count { get; } = count;
}
