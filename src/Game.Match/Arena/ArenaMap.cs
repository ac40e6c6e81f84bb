using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Answers what the floor of an arena is, exactly as it is drawn.</summary>
public sealed class ArenaMap(GroundMask ground, Vector2 min, Vector2 size) : IBiomeMap
{
    private const float CellSize = 0.5f;

    private readonly int _columns = (int)(size.X / CellSize);
    private readonly int _rows = (int)(size.Y / CellSize);
    private readonly byte[] _features = new byte[(int)(size.X / CellSize) * (int)(size.Y / CellSize)];

    public BiomeTuple this[Vector2 position]
    {
        get
        {
            var index = IndexOf(position);
            if (index < 0)
                return default;

            var type = TypeAt(position);
            return new BiomeTuple(type, type is BiomeType.Water or BiomeType.BushDefault ? _features[index] : (byte)0);
        }
    }

    /// <summary>Gives a number to a pond or a thicket: everything of its kind that hangs together with a place.</summary>
    public void Number(Vector2 place, byte id)
    {
        var type = TypeAt(place);
        var open = new Stack<int>();
        open.Push(IndexOf(place));
        while (open.TryPop(out var index))
        {
            if (index < 0 || _features[index] != 0)
                continue;

            // Cells on the edge have a part of it, even if their middle lies outside.
            _features[index] = id;
            var at = PlaceOf(index);
            if (TypeAt(at) != type)
                continue;

            open.Push(IndexOf(at + new Vector2(CellSize, 0)));
            open.Push(IndexOf(at - new Vector2(CellSize, 0)));
            open.Push(IndexOf(at + new Vector2(0, CellSize)));
            open.Push(IndexOf(at - new Vector2(0, CellSize)));
        }
    }

    private BiomeType TypeAt(Vector2 place)
    {
        // Ways cross water on bridges.
        var isPath = ground.DepthAt(GroundLayer.Path, place) > 0;
        if (ground.DepthAt(GroundLayer.Water, place) > 0)
            return isPath ? BiomeType.Wood : BiomeType.Water;
        if (ground.DepthAt(GroundLayer.Thicket, place) > 0)
            return BiomeType.BushDefault;

        return isPath ? BiomeType.Sand : BiomeType.GrassDefault;
    }

    private int IndexOf(Vector2 place)
    {
        var cell = (place - min) / CellSize;
        var (column, row) = ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y));
        return column >= 0 && row >= 0 && column < _columns && row < _rows ? row * _columns + column : -1;
    }

    private Vector2 PlaceOf(int index) => min + new Vector2(index % _columns + 0.5f, index / _columns + 0.5f) * CellSize;
}
