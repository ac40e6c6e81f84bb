using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;

namespace Game.Match.Arena;

/// <summary>Plants models all over an arena wherever its floor suits them. Each place is the same in every match.</summary>
public sealed partial class Foliage : Behaviour
{
    [Dependency] private partial SightLine SightLine { get; }
    [Dependency] private partial FoliageWalkers FoliageWalkers { get; }

    private const float CellSize = 12;

    /// <summary>How far a plant may stand from the middle of its own square of the pattern.</summary>
    private const float Scatter = 0.42f;

    [Field] private Model[] _models = [];

    /// <summary>Units between neighbours.</summary>
    [Field] private float _spacing = 1;

    [Field] private Vector2 _size = new(0.85f, 1.2f);

    /// <summary>The share of the ground that the plants' patches cover.</summary>
    [Field] private float _share = 1;

    /// <summary>How wide patches are, in units.</summary>
    [Field] private float _patch = 7;

    // How deep inside of each kind of floor the plant may stand; negative is outside of it.
    [Field] private Vector2 _path = new(-9, -0.35f);
    [Field] private Vector2 _water = new(-9, -0.5f);
    [Field] private Vector2 _thicket = new(-9, 0);
    [Field] private Vector2 _forest = new(-9, 9);

    /// <summary>How far outside of the arena's walls the plant may stand; negative is inside.</summary>
    [Field] private Vector2 _beyond = new(-99, 0);

    /// <summary>Whether characters push the plants aside.</summary>
    [Field] private bool _bends;

    [Field] private ShadowCasting _shadows = ShadowCasting.On;

    private readonly Dictionary<(int Column, int Row), FoliageCell[]> _cells = [];

    /// <summary>Plants everything; called once the arena's floor is known.</summary>
    internal void Grow(ArenaGround arena)
    {
        var reach = new Vector2(MathF.Max(0, _beyond.Y));
        var (min, max) = ((arena.Min - reach) / _spacing, (arena.Max + reach) / _spacing);
        var plants = new Dictionary<(int Column, int Row, int Model), List<InstanceData>>();
        var random = new PlaceRandom(InstanceSeed);
        for (var row = (int)min.Y; row < (int)max.Y; row++)
        {
            for (var column = (int)min.X; column < (int)max.X; column++)
            {
                random.Begin(column, row);
                // Every other row is shifted, which looks less like a field of crops.
                var offset = new Vector2(0.5f + (row & 1) * 0.5f + random.Between(-Scatter, Scatter), 0.5f + random.Between(-Scatter, Scatter));
                var place = (new Vector2(column, row) + offset) * _spacing;
                if (!Suits(arena, place))
                    continue;

                var size = random.Between(_size.X, _size.Y);
                var matrix = Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(random.Between(0, MathF.Tau)) * Matrix4x4.CreateTranslation(place.X, 0, place.Y);
                var cell = ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Y / CellSize), (int)random.Between(0, _models.Length - 0.001f));
                if (!plants.TryGetValue(cell, out var list))
                    plants[cell] = list = [];

                list.Add(new InstanceData(matrix, Vector4.One, 1, receivesShadows: true));
            }
        }

        foreach (var group in plants.GroupBy(static entry => (entry.Key.Column, entry.Key.Row)))
            _cells.Add(group.Key, [.. group.Select(entry => AddCell(_models[entry.Key.Model], entry.Value))]);
    }

    protected override void Update()
    {
        if (_beyond.Y > 0)
            ShowOwnAnimal();
        if (_bends)
            Bend();
    }

    /// <summary>Trees of the border must not hide who walks along it.</summary>
    private void ShowOwnAnimal()
    {
        foreach (var cells in _cells.Values)
        {
            foreach (var cell in cells)
                cell.ClearSight(SightLine);
        }
    }

    private void Bend()
    {
        var walkers = FoliageWalkers.All;
        foreach (var walker in walkers)
        {
            var place = walker.Transform.Position;
            var (low, high) = ((place - new Vector3(FoliageWalker.Reach)) / CellSize, (place + new Vector3(FoliageWalker.Reach)) / CellSize);
            for (var row = (int)MathF.Floor(low.Z); row <= (int)MathF.Floor(high.Z); row++)
            {
                for (var column = (int)MathF.Floor(low.X); column <= (int)MathF.Floor(high.X); column++)
                {
                    if (_cells.TryGetValue((column, row), out var cells))
                        WakeAround(cells, place);
                }
            }
        }

        var seconds = MathF.Min(Runtime.Current.Time.Delta, 0.05f);
        foreach (var cells in _cells.Values)
        {
            foreach (var cell in cells)
                cell.Bend(walkers, seconds);
        }
    }

    /// <summary>Two kinds of plant must not stand in the same places.</summary>
    private int InstanceSeed => _models.Length > 0 ? _models[0].Name.Sum(static letter => letter * 31) + (int)(_spacing * 100) : 0;

    private static void WakeAround(FoliageCell[] cells, Vector3 place)
    {
        foreach (var cell in cells)
            cell.Wake(place);
    }

    private bool Suits(ArenaGround arena, Vector2 place)
    {
        if (!IsWithin(arena.DistanceOutside(place), _beyond))
            return false;

        var ground = arena.Ground;
        return IsWithin(ground.DepthAt(GroundLayer.Path, place), _path)
            && IsWithin(ground.DepthAt(GroundLayer.Water, place), _water)
            && IsWithin(ground.DepthAt(GroundLayer.Thicket, place), _thicket)
            && IsWithin(ground.DepthAt(GroundLayer.Forest, place), _forest)
            && (_share >= 1 || Perlin.Noise(place.X / _patch + InstanceSeed % 97, place.Y / _patch) < _share)
            && (_beyond.Y > 0 || !arena.IsBuiltOn(place));
    }

    private FoliageCell AddCell(Model model, List<InstanceData> plants)
    {
        var cell = new SceneObject(model.Name, SceneObject).AddComponent<FoliageCell>();
        cell.Plant(model, [.. plants]);
        cell.Shadows = _shadows;
        return cell;
    }

    private static bool IsWithin(float value, Vector2 range) => value >= range.X && value <= range.Y;
}
