using Engine.Network;

namespace Game.Match.Movement;

/// <summary>A list of states that is reused. Received states are valid until the next update.</summary>
public sealed class SyncStateList : IWireRecord<SyncStateList>
{
    public List<SyncState> States { get; } = [];

    public static SyncStateList Read(NetworkReader reader)
    {
        var read = Runtime.Current.Get<SyncStateList>();
        read.States.Clear();
        for (var count = reader.ReadCount(SyncState.SmallestSize); count > 0; count--)
            read.States.Add(SyncState.Read(reader));

        return read;
    }

    public void Write(NetworkWriter writer)
    {
        writer.WriteCount(States.Count);
        foreach (var state in States)
            state.Write(writer);
    }
}
