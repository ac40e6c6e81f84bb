using Engine;
using Engine.Network;

namespace Game.Match.Input;

/// <summary>The newest steps of a player, which travel together so that a lost message costs nothing once the next one arrives.</summary>
public sealed class RecentMoves : IWireRecord<RecentMoves>
{
    public const int Most = 4;

    public List<MoveGameInput> Moves { get; } = new(Most + 1);

    public static RecentMoves Read(NetworkReader reader)
    {
        var read = Runtime.Current.Get<RecentMoves>();
        read.Moves.Clear();
        for (var count = reader.ReadCount(smallestElement: 2, Most); count > 0; count--)
            read.Moves.Add(MoveGameInput.Read(reader));

        return read;
    }

    public void Write(NetworkWriter writer)
    {
        writer.WriteCount(Moves.Count);
        foreach (var move in Moves)
            move.Write(writer);
    }

    public void Add(MoveGameInput move)
    {
        if (Moves.Count == Most)
            Moves.RemoveAt(0);

        Moves.Add(move);
    }

    /// <summary>Forgets steps that would come too late for anything.</summary>
    public void DropBefore(int tick)
    {
        while (Moves.Count > 0 && Moves[0].InputTick < tick)
            Moves.RemoveAt(0);
    }
}
