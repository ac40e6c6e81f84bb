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

    /// <summary>Suppresses the change hooks on a host, for changes before the component is ready.</summary>
    protected bool HoldsChangeHooks { get; set; }

    /// <summary>On a client, whether the component has started, so that it can receive calls.</summary>
    internal bool IsReady => _knowsClient && !HoldsChangeHooks;

    /// <summary>One bit for each changed field, in the order of declaration, starting with those of base classes.</summary>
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

    /// <summary>Writes the complete state for a new observer, or only the changes; true if anything was written.</summary>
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

    /// <summary>Reads the data that <see cref="OnSerialize"/> has written.</summary>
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

    /// <summary>Adds an object that tracks its own changes; the order must be the same on server and clients.</summary>
    protected void RegisterSyncObject(ISyncObject syncObject)
    {
        // Reading this property first registers the marked objects, which must always precede those added by code.
        var syncObjects = SyncObjects;
        if (syncObjects.Count == MostSyncObjects)
            throw new InvalidOperationException($"{GetType().Name} has more than {MostSyncObjects} synchronised objects.");

        syncObject.Owner = this;
        syncObjects.Add(syncObject);
    }

    /// <summary>Registers the synchronised objects that are marked; the overrides are generated.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected virtual void RegisterSyncObjects()
    {
    }

    protected void MarkDirty(ulong bits)
    {
        DirtyBits |= bits;
        NoteChange();
    }

    /// <summary>Tells the server that this component may have changes to send; it checks no others.</summary>
    public void NoteChange()
    {
        if (_identity is { IsServer: true } identity)
            identity.HasChanges = true;
    }

    /// <summary>Whether setters should only store the value, because it comes from the server.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected bool StoresReceived => _isReadingState;

    /// <summary>Whether a setter on a host must run the field's change hook; false inside that hook, to avoid recursion.</summary>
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

    /// <summary>Makes setters only store their values until <see cref="EndStore"/>.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void BeginStore() => _isReadingState = true;

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void EndStore() => _isReadingState = false;

    /// <summary>Throws on a client, because changes there would neither be noticed nor sent.</summary>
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
