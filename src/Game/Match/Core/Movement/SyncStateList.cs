using Engine;
using Engine.Network;

namespace Game.Match.Core;

/// <summary>The states of one update. What arrives is read into the same list every time, which is valid until the next update.</summary>
public sealed class SyncStateList : IWireRecord<SyncStateList>
{
    private const int SmallestState = 12;

    public List<SyncState> States { get; } = [];

    public static SyncStateList Read(NetworkReader reader)
    {
        var read = Runtime.Current.Get<SyncStateList>();
        read.States.Clear();
        for (var count = reader.ReadCount(SmallestState); count > 0; count--)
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
