namespace Engine.Network;

public abstract partial class NetworkBehaviour
{
    /// <summary>What observers have missed: a bit for each field, and one for each synchronised object.</summary>
    private Dictionary<NetworkConnection, (ulong Fields, ulong Objects)>? _missed;

    private ulong _repeatedObjects;

    /// <summary>Observers hear of changes only while they see the object, see <see cref="NetworkIdentity.SetSeenBy"/>.</summary>
    /// <remarks>The synchronised objects of such a component write all of themselves as a change.</remarks>
    protected internal virtual bool IsPrivate => false;

    /// <summary>An observer does not get the changes that are about to leave.</summary>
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

    /// <summary>Writes the present values of what was missed, like any change.</summary>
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
