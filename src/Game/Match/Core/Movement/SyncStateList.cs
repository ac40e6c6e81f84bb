using Engine;
using Engine.Network;

namespace Game.Match.Core;

/// <summary>The states of one update. What arrives is read into the same list every time, which is valid until the next update.</summary>
public sealed class SyncStateList : IWireRecord<SyncStateList>
{
    /// <summary>The tick whose result this is.</summary>
    public int Tick { get; set; }

    public List<SyncState> States { get; } = [];

    public static SyncStateList Read(NetworkReader reader)
    {
        var read = Runtime.Current.Get<SyncStateList>();
        read.States.Clear();
        read.Tick = reader.ReadPackedInt32();
        var netId = 0u;
        for (var count = reader.ReadCount(SyncState.SmallestSize); count > 0; count--)
        {
            var state = SyncState.Read(reader, read.Tick, netId);
            read.States.Add(state);
            netId = state.PlayerNetId;
        }

        return read;
    }

    public void Write(NetworkWriter writer)
    {
        writer.WritePackedInt32(Tick);
        writer.WriteCount(States.Count);
        var netId = 0u;
        foreach (var state in States)
        {
            state.Write(writer, Tick, netId);
            netId = state.PlayerNetId;
        }
    }
}
