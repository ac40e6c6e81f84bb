namespace Engine.Network;

public sealed partial class NetworkIdentity
{
    private readonly List<NetworkBehaviour?> _slots = [];
    private readonly List<uint> _slotClasses = [];
    private readonly List<NetworkBehaviour> _behaviours = [];
    private int _seenVersion = -1;
    private int _shownVersion = -1;
    private bool _hasChanges;

    /// <summary>The object's networked components, in the order in which they were attached.</summary>
    internal List<NetworkBehaviour> Behaviours
    {
        get
        {
            FindBehaviours();
            return _behaviours;
        }
    }

    /// <summary>On the server, whether a component may have changes to send, or components were added.</summary>
    internal bool HasChanges
    {
        get => _hasChanges || _shownVersion != SceneObject.ComponentVersion;
        set => _hasChanges = value;
    }

    internal int SlotCount => _slots.Count;

    internal NetworkBehaviour? InSlot(uint slot)
    {
        var behaviour = slot < _slots.Count ? _slots[(int)slot] : null;
        return behaviour.Exists() ? behaviour : null;
    }

    internal uint ClassInSlot(int slot) => _slotClasses[slot];

    /// <summary>On the server, gives a slot (its number in messages) to every component without one.</summary>
    internal void AssignSlots()
    {
        foreach (var behaviour in Behaviours)
        {
            if (behaviour.Slot >= 0)
                continue;

            behaviour.Slot = _slots.Count;
            _slots.Add(behaviour);
            _slotClasses.Add(StableHash.Of(behaviour.GetType()));
        }
    }

    /// <summary>On a client, assigns a slot to the component of the server's class; null if that component is not attached yet.</summary>
    internal NetworkBehaviour? Bind(uint slot, uint classId)
    {
        while (_slots.Count <= slot)
        {
            _slots.Add(null);
            _slotClasses.Add(0);
        }

        _slotClasses[(int)slot] = classId;
        return BindFree((int)slot);
    }

    /// <summary>
    /// On a client, assigns a slot to a component that was attached after the server had announced it, and returns the slot; -1 when there
    /// is none.
    /// </summary>
    internal int BindLate()
    {
        for (var slot = 0; slot < _slots.Count; slot++)
        {
            if (!_slots[slot].Exists() && BindFree(slot).Exists())
                return slot;
        }

        return -1;
    }

    /// <summary>True once after components were added or removed, so that the caller can notify the other side.</summary>
    internal bool TakeNewComponents()
    {
        var isNew = _shownVersion != SceneObject.ComponentVersion;
        _shownVersion = SceneObject.ComponentVersion;

        // New components may have changed before they were registered here.
        _hasChanges |= isNew;
        return isNew;
    }

    internal void ForgetSlots()
    {
        foreach (var behaviour in Behaviours)
            behaviour.Slot = -1;

        _slots.Clear();
        _slotClasses.Clear();
    }

    private NetworkBehaviour? BindFree(int slot)
    {
        foreach (var behaviour in Behaviours)
        {
            if (behaviour.Slot >= 0 || StableHash.Of(behaviour.GetType()) != _slotClasses[slot])
                continue;

            behaviour.Slot = slot;
            return _slots[slot] = behaviour;
        }

        return null;
    }

    private void FindBehaviours()
    {
        if (_seenVersion == SceneObject.ComponentVersion)
            return;

        _seenVersion = SceneObject.ComponentVersion;
        _behaviours.Clear();
        SceneObject.GetComponents(_behaviours);
    }
}
