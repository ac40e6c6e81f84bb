using System.ComponentModel;

namespace Engine.Network;

public abstract partial class NetworkBehaviour
{
    private const int MostSyncObjects = 64;

    private readonly List<ISyncObject> _syncObjects = [];
    private bool _hasGeneratedObjects;
    private bool _isReadingState;
    private ulong _runningHooks;
    private double _nextSend;

    /// <summary>While set, no change hook runs for what this host writes itself; for changes before the component is ready.</summary>
    protected bool HoldsChangeHooks { get; set; }

    /// <summary>Changed fields, one bit each in the order of their declaration, those of base classes first.</summary>
    protected ulong DirtyBits { get; private set; }

    private List<ISyncObject> SyncObjects
    {
        get
        {
            if (!_hasGeneratedObjects)
            {
                _hasGeneratedObjects = true;
                RegisterSyncObjects();
            }

            return _syncObjects;
        }
    }

    internal bool IsDirty
    {
        get
        {
            if (DirtyBits != 0)
                return true;

            foreach (var syncObject in SyncObjects)
            {
                if (syncObject.IsDirty)
                    return true;
            }

            return false;
        }
    }

    /// <summary>Writes the component's state: everything for a new observer, else what changed. True when there was something.</summary>
    public virtual bool OnSerialize(NetworkWriter writer, bool forceAll)
    {
        var syncObjects = SyncObjects;
        if (forceAll)
        {
            foreach (var syncObject in syncObjects)
                syncObject.OnSerializeAll(writer);

            return true;
        }

        var changed = 0UL;
        for (var i = 0; i < syncObjects.Count; i++)
            changed |= syncObjects[i].IsDirty ? 1UL << i : _repeatedObjects & 1UL << i;

        writer.WritePackedUInt64(changed);
        for (var i = 0; i < syncObjects.Count; i++)
        {
            if ((changed & (1UL << i)) != 0)
                syncObjects[i].OnSerializeDelta(writer);
        }

        return changed != 0;
    }

    /// <summary>Reads what <see cref="OnSerialize"/> wrote.</summary>
    public virtual void OnDeserialize(NetworkReader reader, bool initialState)
    {
        var syncObjects = SyncObjects;
        if (initialState)
        {
            foreach (var syncObject in syncObjects)
                syncObject.OnDeserializeAll(reader);

            return;
        }

        var changed = reader.ReadPackedUInt64();
        for (var i = 0; i < syncObjects.Count; i++)
        {
            if ((changed & (1UL << i)) != 0)
                syncObjects[i].OnDeserializeDelta(reader);
        }
    }

    /// <summary>Adds an object that knows its own changes; the order is the same on all sides.</summary>
    protected void RegisterSyncObject(ISyncObject syncObject)
    {
        // The marked ones come first, whenever the component adds others.
        var syncObjects = SyncObjects;
        if (syncObjects.Count == MostSyncObjects)
            throw new InvalidOperationException($"{GetType().Name} has more than {MostSyncObjects} synchronised objects.");

        syncObject.Owner = this;
        syncObjects.Add(syncObject);
    }

    /// <summary>Registers the marked lists, maps and objects; the compiler writes the overrides.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected virtual void RegisterSyncObjects()
    {
    }

    protected void MarkDirty(ulong bits)
    {
        DirtyBits |= bits;
        NoteChange();
    }

    /// <summary>Lets the server look for changes here, which it does nowhere else.</summary>
    public void NoteChange()
    {
        if (_identity is { IsServer: true } identity)
            identity.HasChanges = true;
    }

    /// <summary>True in a setter whose value comes from the server and is to be stored as it is.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected bool StoresReceived => _isReadingState;

    /// <summary>True when a setter on a host has to run the field's change hook, which a setter inside that hook must not.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected bool BeginHook(ulong bit)
    {
        if (HoldsChangeHooks || (_runningHooks & bit) != 0 || !IsServer || !IsClient)
            return false;

        _runningHooks |= bit;
        return true;
    }

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void EndHook(ulong bit) => _runningHooks &= ~bit;

    /// <summary>Lets setters store without further effect until <see cref="EndStore"/>.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void BeginStore() => _isReadingState = true;

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void EndStore() => _isReadingState = false;

    /// <summary>Fails for a component that follows the server, which would neither hear of a change nor leave it.</summary>
    internal static void RequireChangeable(NetworkBehaviour? owner)
    {
        if (owner.Exists() && owner is { IsClient: true, IsServer: false })
            throw new InvalidOperationException($"Only the server changes what {owner.GetType().Name} synchronises.");
    }

    internal bool IsDue(double now) => now >= _nextSend;

    internal void MarkSent(double now)
    {
        _nextSend = now + SendInterval - 1e-4;
        DirtyBits = 0;
        foreach (var syncObject in SyncObjects)
            syncObject.Flush();
    }
}
