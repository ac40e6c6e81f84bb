using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Turns the floor of an arena into its biome map, and finds the features on it: every lake, every bush.</summary>
internal sealed class BiomeMapper
{
    /// <summary>The side of the square that a map covers; no arena is larger.</summary>
    public const float MapSize = 400;

    /// <summary>Such that halving the map's side again and again meets it.</summary>
    private const float Precision = MapSize / 1024;

    private const float CellSize = 0.5f;

    private readonly GroundPlan _ground;
    private readonly Vector2 _min;
    private readonly Vector2 _max;
    private readonly int _columns;
    private readonly int _rows;
    private readonly BiomeType[] _types;
    private readonly byte[] _features;

    /// <param name="min">The corner of what can be walked on with the lowest X and Y.</param>
    /// <param name="max">The opposite corner; outside there is no biome.</param>
    /// <param name="shapes">Each kind of ground that was laid, and a place where.</param>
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

    /// <summary>What works by itself, such as each lake: a place in it, and its number among those of its kind.</summary>
    public List<(GroundSurface Surface, Vector2 Place, byte Number)> Features { get; } = [];

    public QuadTree<BiomeTuple> Map { get; }

    private void FindFeatures(IEnumerable<(GroundSurface Surface, Vector2 Place)> shapes)
    {
        var numbers = new Dictionary<BiomeType, byte>();
        foreach (var (surface, place) in shapes)
        {
            // Shapes that touch are one feature.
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

    /// <summary>Gives a number to a feature: everything of its kind that hangs together with a place.</summary>
    /// <returns>False if the place lies outside or in a feature that has a number already.</returns>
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

            // Cells on the edge have a part of it, even if their middle lies outside.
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

        // Kinds of ground that share a layer meet without an edge; there only small boxes are sure.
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
