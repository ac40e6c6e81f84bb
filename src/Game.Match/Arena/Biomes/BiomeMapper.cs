using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Creates the biome map from the floor of an arena, and numbers its features, such as lakes and bushes.</summary>
internal sealed class BiomeMapper
{
    /// <summary>Width of the square that a map covers, in world units. No arena is larger.</summary>
    public const float MapSize = 400;

    /// <summary>Size of the smallest box, in world units. Halving the map's width ten times gives exactly this.</summary>
    private const float Precision = MapSize / 1024;

    private const float CellSize = 0.5f;

    private readonly GroundPlan _ground;
    private readonly Vector2 _min;
    private readonly Vector2 _max;
    private readonly int _columns;
    private readonly int _rows;
    private readonly BiomeType[] _types;
    private readonly byte[] _features;

    /// <param name="min">Corner of the walkable area with the lowest X and Y.</param>
    /// <param name="max">Opposite corner. Outside of the two there is no biome.</param>
    /// <param name="shapes">The kinds of ground in the arena, each with places where it was laid.</param>
    public BiomeMapper(GroundPlan ground, Vector2 min, Vector2 max, IEnumerable<(GroundSurface Surface, Vector2 Place)> shapes)
    {
        (_ground, _min, _max) = (ground, min, max);
        (_columns, _rows) = ((int)((max - min).X / CellSize), (int)((max - min).Y / CellSize));
        _types = new BiomeType[_columns * _rows];
        _features = new byte[_types.Length];
        Parallel.For(0, _rows, row =>
        {
            for (var index = row * _columns; index < (row + 1) * _columns; index++)
                _types[index] = ground.BelowBridgesAt(PlaceOf(index));
        });

        FindFeatures(shapes);
        Map = new QuadTree<BiomeTuple>(MapSize, Precision, TryValueOf);
    }

    /// <summary>Features such as lakes: a place in each, and its number among features of the same biome.</summary>
    public List<(GroundSurface Surface, Vector2 Place, byte Number)> Features { get; } = [];

    public QuadTree<BiomeTuple> Map { get; }

    private void FindFeatures(IEnumerable<(GroundSurface Surface, Vector2 Place)> shapes)
    {
        var numbers = new Dictionary<BiomeType, byte>();
        foreach (var (surface, place) in shapes)
        {
            // Connected shapes form one feature.
            var type = _ground.BelowBridgesAt(place);
            if (type != surface.Biome || !type.IsFeature() || numbers.GetValueOrDefault(type) == byte.MaxValue)
                continue;

            var number = (byte)(numbers.GetValueOrDefault(type) + 1);
            if (!Number(place, number))
                continue;

            numbers[type] = number;
            Features.Add((surface, place, number));
        }
    }

    /// <summary>Numbers a feature by flood fill: all connected cells of the same biome get the id.</summary>
    /// <returns>False if the place lies outside or its feature already has a number.</returns>
    private bool Number(Vector2 place, byte id)
    {
        var start = IndexOf(place);
        if (start < 0 || _features[start] != 0)
            return false;

        var type = _ground.BelowBridgesAt(place);
        var open = new Stack<int>();
        open.Push(start);
        while (open.TryPop(out var index))
        {
            if (_features[index] != 0)
                continue;

            // Cells at the edge belong to the feature, even if their middle lies outside.
            _features[index] = id;
            if (_types[index] != type)
                continue;

            var column = index % _columns;
            if (column > 0)
                open.Push(index - 1);
            if (column < _columns - 1)
                open.Push(index + 1);
            if (index >= _columns)
                open.Push(index - _columns);
            if (index < _features.Length - _columns)
                open.Push(index + _columns);
        }

        return true;
    }

    private BiomeTuple? TryValueOf(BoundBox box)
    {
        var middle = new Vector2(box.Left + box.Right, box.Down + box.Up) / 2;
        var reach = box.Width / 2;
        if (middle.X + reach <= _min.X || middle.Y + reach <= _min.Y || middle.X - reach >= _max.X || middle.Y - reach >= _max.Y)
            return default(BiomeTuple);

        // Two kinds of ground on the same layer meet without an edge that could be measured, so only small boxes are certain to be uniform.
        const float diagonal = 0.7072f;
        var isInside = middle.X - reach >= _min.X && middle.Y - reach >= _min.Y && middle.X + reach <= _max.X && middle.Y + reach <= _max.Y;
        if (box.Width > Precision + 0.001f && (!isInside || box.Width > 2 || _ground.RoomAt(middle) < box.Width * diagonal + 0.3f))
            return null;

        var index = IndexOf(middle);
        if (index < 0)
            return default(BiomeTuple);

        var type = _ground.BiomeAt(middle);
        return new BiomeTuple(type, type.IsFeature() ? _features[index] : (byte)0);
    }

    private int IndexOf(Vector2 place)
    {
        var cell = (place - _min) / CellSize;
        var (column, row) = ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y));
        return column >= 0 && row >= 0 && column < _columns && row < _rows ? row * _columns + column : -1;
    }

    private Vector2 PlaceOf(int index) => _min + new Vector2(index % _columns + 0.5f, index / _columns + 0.5f) * CellSize;
}
