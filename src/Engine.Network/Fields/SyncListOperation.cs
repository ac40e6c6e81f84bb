namespace Engine.Network;

/// <summary>What happened to a <see cref="SyncList{T}"/>.</summary>
public enum SyncListOperation : byte
{
    Add,
    Clear,
    Insert,
    Remove,
    Set,

    /// <summary>The element was changed in place.</summary>
    Dirty,
}
