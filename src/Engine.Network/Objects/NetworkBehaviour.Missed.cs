namespace Engine.Network;

public abstract partial class NetworkBehaviour
{
    /// <summary>For each observer, the changes that were not sent to it: one bit for each field, and one for each synchronised object.</summary>
    private Dictionary<NetworkConnection, (ulong Fields, ulong Objects)>? _missed;

    private ulong _repeatedObjects;

    /// <summary>Whether observers receive changes only while they see the object; see <see cref="NetworkIdentity.SetSeenBy"/>.</summary>
    /// <remarks>Synchronised objects of such a component must be able to send their complete content as a change.</remarks>
    protected internal virtual bool IsPrivate => false;

    /// <summary>Notes that the present changes will not be sent to an observer.</summary>
    internal void NoteMissed(NetworkConnection observer)
    {
        _missed ??= [];
        var (fields, objects) = _missed.GetValueOrDefault(observer);
        for (var i = 0; i < SyncObjects.Count; i++)
            objects |= SyncObjects[i].IsDirty ? 1UL << i : 0;

        _missed[observer] = (fields | DirtyBits, objects);
    }

    internal (ulong Fields, ulong Objects) TakeMissed(NetworkConnection observer) =>
        _missed != null && _missed.Remove(observer, out var missed) ? missed : default;

    /// <summary>Writes the present values of missed fields and objects, in the same form as other changes.</summary>
    internal bool SerializeMissed(NetworkWriter writer, (ulong Fields, ulong Objects) missed)
    {
        var dirty = DirtyBits;
        (DirtyBits, _repeatedObjects) = missed;
        try
        {
            return OnSerialize(writer, forceAll: false);
        }
        finally
        {
            (DirtyBits, _repeatedObjects) = (dirty, 0);
        }
    }
}
