/*
 * Turns the state of spawned objects into messages for the connections that observe them. Once a
 * frame, SendChanges walks the objects, appends the changed state of due behaviours to the buffer
 * of each remote observer, and then flushes those buffers. Spawn, component, owner and unspawn
 * messages are instead built in a rented writer and passed to Transmit on channel 0. Both paths
 * serialize behaviours into the shared _state, which holds one result at a time, so a result must
 * be copied out before the next behaviour is serialized.
 */
namespace Engine.Network;

public sealed partial class NetworkServer
{
    /// <summary>Collected changes are sent as soon as they reach this size in bytes.</summary>
    private const int ChangesSize = 8 * 1024;

    /// <summary>
    /// Scratch buffer for one behaviour's state, overwritten by each call of Serialize and by
    /// SendMissed.
    /// </summary>
    private readonly NetworkWriter _state = new();

    /// <summary>Sends all changes that are due, once a frame after its ticks.</summary>
    internal void SendChanges()
    {
        if (!IsActive)
            return;

        // Callbacks of one object may unspawn others.
        for (var i = _objects.Count - 1; i >= 0; i = Math.Min(i, _objects.Count) - 1)
        {
            // The loop step clamps the index, since a callback may shorten the list by more than
            // one: at index 5, if only 3 objects remain, the next index is Math.Min(5, 3) - 1 = 2.
            if (!_objects[i].Exists())
                Unspawn(_objects[i]);
            else if (_objects[i].HasChanges)
                SendChangesOf(_objects[i], isForced: false);
        }

        // Buffers that stayed below ChangesSize are still waiting here, so this flush keeps them
        // from waiting for a later frame.
        foreach (var connection in _connections.Values)
            connection.SendChanges();
    }

    private void SendChangesOf(NetworkIdentity identity, bool isForced)
    {
        // New components need their slots first, because a change is addressed by net id and slot.
        ShowNewComponents(identity);
        // Cleared before the loop, so that a behaviour without a slot or not yet due can set it
        // again and have the object visited next frame.
        identity.HasChanges = false;
        var now = _runtime.Time.UnscaledNow;
        foreach (var behaviour in identity.Behaviours)
        {
            if (!behaviour.IsDirty)
                continue;

            if (behaviour.Slot < 0 || (!isForced && !behaviour.IsDue(now)))
            {
                identity.HasChanges = true;
                continue;
            }

            // One serialization serves all remote observers. It is skipped when there are none,
            // since a later observer gets the full state from SendSpawn.
            if (HasRemoteObserver(identity) && Serialize(behaviour, forceAll: false))
                CollectChanges(identity, behaviour);

            behaviour.MarkSent(now);
        }
    }

    /// <summary>
    /// The local connection is discounted if it observes the object: a host watching alone gives 1
    /// &gt; 1, which is false; with one remote client it is 2 &gt; 1, which is true.
    /// </summary>
    private bool HasRemoteObserver(NetworkIdentity identity) =>
        identity.Observers.Count > (LocalConnection is { } local && identity.Observers.Contains(local) ? 1 : 0);

    private void CollectChanges(NetworkIdentity identity, NetworkBehaviour behaviour)
    {
        // _state is read again for each observer, so nothing in this loop may serialize another
        // behaviour.
        foreach (var observer in identity.Observers)
        {
            if (observer.IsLocal)
                continue;

            // A private change is withheld from an observer that does not see the object; it is
            // noted so that SendMissed can deliver it later.
            if (behaviour.IsPrivate && identity.IsUnseenBy(observer))
                behaviour.NoteMissed(observer);
            else
                CollectChanges(identity, behaviour, observer);
        }
    }

    private void CollectChanges(NetworkIdentity identity, NetworkBehaviour behaviour, NetworkConnection observer)
    {
        var changes = observer.Changes;
        // Only the first record in an empty buffer is preceded by the kind byte, so one State
        // message carries many records of net id, slot and sized bytes.
        if (changes.Length == 0)
            changes.WriteByte((byte)MessageKind.State);

        changes.WritePackedUInt32(identity.NetId);
        changes.WritePackedUInt32((uint)behaviour.Slot);
        changes.WriteBytesWithSize(_state.Written);
        // Checked after appending, so a message can exceed the limit by part of its last record:
        // 8,000 bytes followed by a record of 500 go out together as 8,500.
        if (changes.Length >= ChangesSize)
            observer.SendChanges();
    }

    /// <summary>Sends an observer the changes that it has missed while it did not see an object.</summary>
    internal void SendMissed(NetworkIdentity identity, NetworkConnection observer)
    {
        foreach (var behaviour in identity.Behaviours)
        {
            var missed = behaviour.TakeMissed(observer);
            if (missed == default)
                continue;

            // SerializeMissed is called directly rather than through Serialize, so the previous
            // behaviour's bytes must be cleared here.
            _state.Clear();
            if (behaviour.SerializeMissed(_state, missed))
                CollectChanges(identity, behaviour, observer);
        }

        // Sent at once, because a call that depends on these changes may follow on another channel.
        observer.SendChanges();
    }

    /// <summary>Starts components that were attached after the object was spawned, and sends them to its observers.</summary>
    internal void ShowNewComponents(NetworkIdentity identity)
    {
        if (!identity.TakeNewComponents())
            return;

        var first = identity.SlotCount;
        identity.AssignSlots();
        identity.NotifyStarts();
        // Starting a component may attach further ones, so slots are assigned a second time. With
        // 3 slots before, 2 new components and 1 more attached during the starts, the loop sends
        // slots 3, 4 and 5.
        identity.AssignSlots();
        for (var slot = first; slot < identity.SlotCount; slot++)
        {
            foreach (var observer in identity.Observers)
                SendComponent(identity, slot, observer);
        }
    }

    private void AnswerComponentRequest(NetworkConnection connection, uint netId, uint slot)
    {
        // The request is ignored without a reply if the object is unknown, the connection does not
        // observe it, the slot is empty, or the behaviour is private and the object unseen.
        if (!connection.IsLocal && Find(netId) is { } identity && identity.Observers.Contains(connection)
            && identity.InSlot(slot) is { } asked && !(asked.IsPrivate && identity.IsUnseenBy(connection)))
        {
            // Being forced, this collects dirty behaviours before their time is due and marks them
            // sent, ahead of the full state below.
            SendChangesOf(identity, isForced: true);
            SendComponent(identity, (int)slot, connection);
        }
    }

    private void SendComponent(NetworkIdentity identity, int slot, NetworkConnection observer)
    {
        if (observer.IsLocal)
            return;

        using var writer = Begin(MessageKind.Component, identity.NetId);
        WriteComponent(writer, identity, slot);
        observer.Transmit(0, writer.WrittenSegment);
    }

    private void SendSpawn(NetworkIdentity identity, NetworkConnection observer)
    {
        using var writer = Begin(MessageKind.Spawn, identity.NetId);
        writer.WriteByte((byte)OwnershipFor(identity, observer));
        writer.WritePackedUInt32(identity.SceneId);
        // The 16 bytes of the template id follow only when the scene id is 0, so a reader must
        // check the scene id before it goes on.
        if (identity.SceneId == 0)
            identity.TemplateId.TryWriteBytes(writer.Append(16));

        writer.WriteVector3(identity.Transform.Position);
        writer.WriteQuaternion(identity.Transform.Rotation);
        writer.WriteCount(identity.SlotCount);
        for (var slot = 0; slot < identity.SlotCount; slot++)
            WriteComponent(writer, identity, slot);

        observer.Transmit(0, writer.WrittenSegment);
    }

    private void WriteComponent(NetworkWriter writer, NetworkIdentity identity, int slot)
    {
        writer.WritePackedUInt32((uint)slot);
        writer.WriteUInt32(identity.ClassInSlot(slot));
        // An empty slot or a failed serialization still yields a complete record, with null bytes,
        // so the slot count in a spawn message stays true. Because _state is separate from the
        // writer, a half-written state never reaches the message.
        if (identity.InSlot((uint)slot) is { } behaviour && Serialize(behaviour, forceAll: true))
            writer.WriteBytesWithSize(_state.Written);
        else
            writer.WriteBytesWithSize(null);
    }

    private void SendOwner(NetworkIdentity identity, NetworkConnection connection)
    {
        if (connection.IsLocal)
            return;

        using var writer = Begin(MessageKind.Owner, identity.NetId);
        writer.WriteByte((byte)OwnershipFor(identity, connection));
        connection.Transmit(0, writer.WrittenSegment);
    }

    private void SendUnspawn(NetworkIdentity identity, NetworkConnection connection)
    {
        if (connection.IsLocal)
            return;

        using var writer = Begin(MessageKind.Unspawn, identity.NetId);
        connection.Transmit(0, writer.WrittenSegment);
    }

    private void SendKind(NetworkConnection connection, MessageKind kind)
    {
        using var writer = _session.Writers.Rent();
        writer.WriteByte((byte)kind);
        connection.Transmit(0, writer.WrittenSegment);
    }

    /// <summary>
    /// The writer is rented, so the caller must dispose it, and only after transmitting its
    /// segment.
    /// </summary>
    private NetworkWriter Begin(MessageKind kind, uint netId)
    {
        var writer = _session.Writers.Rent();
        writer.WriteByte((byte)kind);
        writer.WritePackedUInt32(netId);
        return writer;
    }

    /// <summary>
    /// Ownership is checked first, so Player is returned only if the connection both owns the
    /// object and has it as its player.
    /// </summary>
    private static Ownership OwnershipFor(NetworkIdentity identity, NetworkConnection connection) =>
        identity.Connection != connection ? Ownership.None : connection.Player == identity ? Ownership.Player : Ownership.Owned;

    /// <summary>Writes a component's state. If it throws, the component is left out and the others are still sent.</summary>
    private bool Serialize(NetworkBehaviour behaviour, bool forceAll)
    {
        _state.Clear();
        try
        {
            return behaviour.OnSerialize(_state, forceAll);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            return false;
        }
    }
}
