/*
 * Keeps the client's networked objects in step with the server. ReadSpawn makes an object from a
 * template or wakes a scene object, applies its components' state and its ownership, and queues it
 * in _starting, from which FinishStart starts it. Unspawn removes template objects but puts scene
 * objects back into _sceneObjects, where TakeSceneObject finds them for the next spawn.
 * CollectSceneObjects fills that table from the loaded scenes, so it has to run before their
 * objects can be spawned.
 */
using System.Numerics;

namespace Engine.Network;

public sealed partial class NetworkClient
{
    /// <summary>
    /// Keyed by the server's number. An entry can outlast its object if something else destroys it,
    /// so look objects up with Find, which checks.
    /// </summary>
    private readonly Dictionary<uint, NetworkIdentity> _objects = [];
    /// <summary>
    /// Inactive scene objects that wait for a spawn, by scene number. An object in use is not in
    /// here.
    /// </summary>
    private readonly Dictionary<uint, NetworkIdentity> _sceneObjects = [];
    private readonly List<NetworkIdentity> _starting = [];
    private readonly List<NetworkIdentity> _late = [];

    /// <summary>The numbers of the objects that leave with the next frame.</summary>
    private readonly HashSet<uint> _leaving = [];

    /// <summary>
    /// While this is true, ReadSpawn only queues objects; FinishStart ends the batch.
    /// </summary>
    private bool _isStarting;

    /// <summary>The objects that the client has received; empty on a host, which uses the server's objects.</summary>
    public IReadOnlyDictionary<uint, NetworkIdentity> Objects => _objects;

    /// <summary>The player object that belongs to this client.</summary>
    public NetworkIdentity? LocalPlayer { get; internal set; }

    public NetworkIdentity? Find(uint netId) =>
        _objects.TryGetValue(netId, out var identity) && identity.Exists() ? identity : null;

    /// <summary>Destroys every object that the server has shown.</summary>
    public void DestroyObjects()
    {
        // Loops over a copy of the keys, because Unspawn removes entries.
        foreach (var netId in _objects.Keys.ToArray())
            Unspawn(netId);

        LocalPlayer = null;
    }

    private void ReadSpawn()
    {
        var netId = _reader.ReadPackedUInt32();
        var ownership = (Ownership)_reader.ReadByte();
        var sceneId = _reader.ReadPackedUInt32();
        // A scene number of 0 means that 16 bytes of template number follow; for a scene object
        // the message has none.
        var templateId = sceneId == 0 ? new Guid(_reader.ReadSegment(16)) : Guid.Empty;
        var position = _reader.ReadVector3();
        var rotation = _reader.ReadQuaternion();
        var made = sceneId == 0 ? Create(templateId, position, rotation) : TakeSceneObject(sceneId, position, rotation);
        if (!made.Exists() || made.GetComponent<NetworkIdentity>() is not { } identity)
        {
            Log.Error(sceneId == 0
                ? $"The server spawned object {netId} of template {templateId}, which this client does not know."
                : $"The server spawned scene object {sceneId}, which no loaded scene has.");
            return;
        }

        // A spawn under a number in use replaces the old object. This must come before the new one
        // is registered, or Unspawn would remove the newcomer.
        if (Find(netId).Exists())
            Unspawn(netId);

        if (sceneId == 0)
        {
            identity.TemplateId = templateId;
            // Custom spawn handlers receive only the position, so the rotation is set here.
            identity.Transform.Rotation = rotation;
        }

        identity.NetId = netId;
        _objects[netId] = identity;
        for (var count = _reader.ReadCount(); count > 0; count--)
            ReadComponent(identity);

        SetOwnership(identity, ownership);
        _starting.Add(identity);
        if (!_isStarting)
            FinishStart();
    }

    private void ReadComponent(NetworkIdentity identity)
    {
        // All three values are read before the method can return, so that the reader stands at the
        // next component even if this one is skipped.
        var slot = _reader.ReadPackedUInt32();
        var classId = _reader.ReadUInt32();
        var state = _reader.ReadSegmentWithSize();
        if (slot > byte.MaxValue)
            throw new WireException($"Slot {slot} is out of range.");

        var behaviour = identity.InSlot(slot);
        if (!behaviour.Exists())
            behaviour = identity.Bind(slot, classId);

        if (!behaviour.Exists() || state.Count == 0)
            return;

        Apply(behaviour, state, isWhole: true);
        // A component that is already ready receives its state afterwards, so it is told
        // separately.
        if (behaviour.IsReady)
            Guard.Run(static late => late.OnLateState(), behaviour);
    }

    /// <summary>Starts the objects that arrived together, after all of them exist and can find each other.</summary>
    private void FinishStart()
    {
        _isStarting = false;
        // The list is copied and emptied before any object starts, so objects that are queued
        // meanwhile neither disturb the loop nor start twice.
        var arrived = _starting.ToArray();
        _starting.Clear();
        foreach (var identity in arrived)
        {
            // The start of an earlier object may have destroyed or removed this one.
            if (!identity.Exists() || identity.NetId == 0)
                continue;

            identity.StartClient();
            if (LocalPlayer == identity)
                identity.StartLocalPlayer();
        }
    }

    private void SetOwnership(NetworkIdentity identity, Ownership ownership)
    {
        identity.IsOwned = ownership != Ownership.None;
        if (ownership == Ownership.Player)
        {
            // Only one object at a time is the local player, so the previous one loses the mark.
            if (LocalPlayer.Exists() && LocalPlayer != identity)
                LocalPlayer.IsLocalPlayer = false;

            LocalPlayer = identity;
            // An object still waiting in _starting is not started here; FinishStart does it after
            // StartClient.
            if (identity.IsClient)
                identity.StartLocalPlayer();
        }
        else
        {
            identity.IsLocalPlayer = false;
            if (LocalPlayer == identity)
                LocalPlayer = null;
        }
    }

    internal void ForgetCalls(uint netId) => _earlyCalls.Forget(netId);

    /// <summary>
    /// Removes an object. One that has come in the same frame first starts and carries out its calls, or nobody would see the impact of a shot
    /// whose messages were late.
    /// </summary>
    private void UnspawnStarted(uint netId)
    {
        if (!_earlyCalls.Has(netId) && Find(netId) is not { IsStarting: true })
        {
            Unspawn(netId);
            return;
        }

        _leaving.Add(netId);
        // The mark in _leaving tells whether the removal still applies. If object 7 is to leave
        // but is spawned anew before this runs, ReadSpawn unspawns the old one, which clears the
        // mark, and the new object 7 stays.
        _runtime.Post(() =>
        {
            DeliverEarlyCalls();
            if (_leaving.Contains(netId))
                Unspawn(netId);
        });
    }

    private void Unspawn(uint netId)
    {
        // The mark and the kept calls are dropped even if no object has this number, as calls can
        // arrive before their object.
        _leaving.Remove(netId);
        ForgetCalls(netId);
        if (!_objects.Remove(netId, out var identity))
            return;

        if (LocalPlayer == identity)
            LocalPlayer = null;

        if (!identity.Exists())
            return;

        var sceneId = identity.SceneId;
        identity.Reset();
        if (sceneId == 0)
        {
            Remove(identity);
            return;
        }

        // A scene object cannot be made anew from a template, so it is only hidden and kept for
        // the next spawn.
        identity.SceneObject.SetActive(false);
        _sceneObjects[sceneId] = identity;
    }

    /// <summary>Requests the state of components that were attached here after the server had announced them.</summary>
    private void FindLateComponents()
    {
        foreach (var identity in _objects.Values)
        {
            if (!identity.Exists() || !identity.IsClient || !identity.TakeNewComponents())
                continue;

            // BindLate returns a negative number when no component is left; 0 is a valid slot.
            // Each slot is requested in a message of its own.
            for (var slot = identity.BindLate(); slot >= 0; slot = identity.BindLate())
            {
                using var request = _session.Writers.Rent();
                request.WriteByte((byte)MessageKind.ComponentRequest);
                request.WritePackedUInt32(identity.NetId);
                request.WritePackedUInt32((uint)slot);
                Connection?.Transmit(0, request.WrittenSegment);
            }

            _late.Add(identity);
        }

        // Runs after the loop over _objects, because code that reacts to the start might add or
        // remove objects, which must not happen during the enumeration.
        foreach (var identity in _late)
            identity.NotifyStarts();

        _late.Clear();
    }

    /// <summary>Deactivates networked objects of loaded scenes until the server spawns them.</summary>
    private void CollectSceneObjects()
    {
        foreach (var identity in _runtime.Scenes.FindAll<NetworkIdentity>(includeInactive: true))
        {
            // Skips objects that do not belong to a scene and those already spawned, which would
            // otherwise vanish while in use.
            if (identity.SceneId == 0 || identity.NetId != 0)
                continue;

            _sceneObjects[identity.SceneId] = identity;
            identity.SceneObject.SetActive(false);
        }
    }

    private SceneObject? TakeSceneObject(uint sceneId, Vector3 position, Quaternion rotation)
    {
        // Taking the entry out keeps a scene object from being spawned twice. One destroyed in the
        // meantime gives null, which ReadSpawn logs as an error.
        if (!_sceneObjects.Remove(sceneId, out var identity) || !identity.Exists())
            return null;

        // Placed before it is activated, so that code that runs on activation finds it in the
        // right position.
        identity.Transform.Position = position;
        identity.Transform.Rotation = rotation;
        identity.SceneObject.SetActive(true);
        return identity.SceneObject;
    }
}
