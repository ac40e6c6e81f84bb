namespace Engine.Network;

/// <summary>A change of a <see cref="SyncList{T}"/>.</summary>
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

/// <summary>A change of a <see cref="SyncMap{TKey, TValue}"/>.</summary>
public enum SyncMapOperation : byte
{
    Add,
    Clear,
    Remove,
    Set,

    /// <summary>The value was changed in place.</summary>
    Dirty,
}
