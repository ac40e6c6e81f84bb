using Engine.Network;
using Game.Match.Animals;
using Game.Match.Simulation;

namespace Game.Match.Inventory;

/// <summary>The locks of one player, at most one for each origin. The server changes them, and clients receive the changes.</summary>
/// <remarks>An expired lock stays in the table, without effect, until it is removed or replaced.</remarks>
[Reusable]
public partial class LockDataSync : ISyncObject
{
    private readonly OrderedDictionary<LockOrigin, LockInterval> _lockDic = [];
    private readonly Dictionary<LockOrigin, int> _lastTickUnlocked = [];

    public bool IsDirty { get; private set; }

    public NetworkBehaviour? Owner { private get; set; }

    public bool IsLocked => IsLockedOnTick(Tick);

    protected static int Tick => GameCore.Tick;

    protected OrderedDictionary<LockOrigin, LockInterval> Locks => _lockDic;

    /// <summary>Adds a lock from one tick to another, unless an action of the same or a later tick has already unlocked the origin.</summary>
    /// <param name="tickAction">The tick of the action that causes the lock.</param>
    public void AddLock(LockOrigin origin, int tickStart, int tickEnd, int tickAction)
    {
        if (_lastTickUnlocked.TryGetValue(origin, out var unlocked) && unlocked >= tickAction)
            return;

        var interval = new LockInterval(tickStart, tickEnd);
        if (_lockDic.TryGetValue(origin, out var present) && present == interval)
            return;

        _lockDic[origin] = interval;
        MarkDirty();
    }

    public void RemoveLock(LockOrigin origin, int tickUnlock)
    {
        _lastTickUnlocked[origin] = Math.Max(_lastTickUnlocked.GetValueOrDefault(origin, tickUnlock), tickUnlock);
        if (_lockDic.Remove(origin))
            MarkDirty();
    }

    public void RemoveAllLocks()
    {
        _lockDic.Clear();
        MarkDirty();
    }

    /// <summary>The last tick of the origin's lock; 0 when it has none.</summary>
    public int GetEndTick(LockOrigin origin) => _lockDic.TryGetValue(origin, out var interval) ? interval.EndTick : 0;

    public bool IsLockedOnTick(int tick)
    {
        foreach (var (_, interval) in _lockDic)
        {
            if (interval.Holds(tick))
                return true;
        }

        return false;
    }

    public bool IsLockedOriginOnTick(LockOrigin origin, int tick) => _lockDic.TryGetValue(origin, out var interval) && interval.Holds(tick);

    /// <summary>Whether a stun is active in a tick.</summary>
    public bool IsLockedStunOnTick(int tick)
    {
        foreach (var origin in LockOriginExtension.GetStunLocks())
        {
            if (IsLockedOriginOnTick(origin, tick))
                return true;
        }

        return false;
    }

    public bool IsLockedBesidesOrigin(LockOrigin origin)
    {
        foreach (var (other, interval) in _lockDic)
        {
            if (other != origin && interval.Holds(Tick))
                return true;
        }

        return false;
    }

    public void Flush() => IsDirty = false;

    public void OnSerializeAll(NetworkWriter writer)
    {
        writer.WriteByte((byte)_lockDic.Count);
        foreach (var (origin, interval) in _lockDic)
        {
            writer.WriteByte((byte)origin);
            writer.WriteInt32(interval.BeginTick);
            writer.WriteInt32(interval.EndTick);
        }
    }

    public void OnSerializeDelta(NetworkWriter writer) => OnSerializeAll(writer);

    public void OnDeserializeAll(NetworkReader reader)
    {
        _lockDic.Clear();
        for (int count = reader.ReadByte(); count > 0; count--)
            _lockDic.TryAdd((LockOrigin)reader.ReadByte(), new LockInterval(reader.ReadInt32(), reader.ReadInt32()));
    }

    public void OnDeserializeDelta(NetworkReader reader) => OnDeserializeAll(reader);

    private void MarkDirty()
    {
        IsDirty = true;
        if (Owner.Exists())
            Owner.NoteChange();
    }
}
