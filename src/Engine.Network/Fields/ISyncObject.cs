namespace Engine.Network;

/// <summary>State of a networked component that knows its own changes: a list, a map, a table.</summary>
public interface ISyncObject
{
    bool IsDirty { get; }

    /// <summary>Hears of each change, through <see cref="NetworkBehaviour.NoteChange"/>.</summary>
    NetworkBehaviour? Owner { set; }

    /// <summary>Forgets the changes, which have been sent.</summary>
    void Flush();

    void OnSerializeAll(NetworkWriter writer);

    void OnSerializeDelta(NetworkWriter writer);

    void OnDeserializeAll(NetworkReader reader);

    void OnDeserializeDelta(NetworkReader reader);
}
