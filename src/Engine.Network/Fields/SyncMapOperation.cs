namespace Engine.Network;

/// <summary>What happened to a <see cref="SyncMap{TKey, TValue}"/>.</summary>
public enum SyncMapOperation : byte
{
    Add,
    Clear,
    Remove,
    Set,

    /// <summary>The value was changed in place.</summary>
    Dirty,
}
