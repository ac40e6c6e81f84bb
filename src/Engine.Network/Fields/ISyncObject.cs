namespace Engine.Network;

/// <summary>A synchronised part of a networked component that tracks its own changes, such as a list or a map.</summary>
public interface ISyncObject
{
    bool IsDirty { get; }

    /// <summary>The component that is notified of each change through <see cref="NetworkBehaviour.NoteChange"/>.</summary>
    NetworkBehaviour? Owner { set; }

    /// <summary>Clears the recorded changes after they were sent.</summary>
    void Flush();

    void OnSerializeAll(NetworkWriter writer);

    void OnSerializeDelta(NetworkWriter writer);

    void OnDeserializeAll(NetworkReader reader);

    void OnDeserializeDelta(NetworkReader reader);
}
