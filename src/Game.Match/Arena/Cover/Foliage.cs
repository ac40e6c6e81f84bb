using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;

namespace Game.Match.Arena;

/// <summary>Plants without colliders. They exist only on clients.</summary>
public sealed partial class Foliage : Growth, IOrnament
{
    [Dependency] private partial SightLine SightLine { get; }
    [Dependency] private partial FoliageWalkers FoliageWalkers { get; }

    private const float CellSize = 15;
    private const float KneeHeight = 0.25f;

    [Field] private Model[] _models = [];

    /// <summary>True if animals push the plants aside.</summary>
    [Field] private bool _bends;

    [Field] private ShadowCasting _shadows = ShadowCasting.On;

    private readonly Dictionary<(int Column, int Row), FoliageCell[]> _cells = [];
    private readonly List<FoliageCell> _moving = [];

    protected override int Seed => _models.Length > 0 ? _models.Sum(static model => model.Name.Sum(static letter => letter * 31)) : 0;

    /// <summary>Places all plants. Called once the floor is known.</summary>
    internal void Grow(ILand land)
    {
        var plants = new Dictionary<(int Column, int Row, int Model), List<InstanceData>>();
        Grow(land, (place, size, random) =>
        {
            if (!IsBorder && land.IsBuiltOn(place))
                return;

            var matrix = Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(random.Between(0, MathF.Tau)) * Matrix4x4.CreateTranslation(place.X, 0, place.Y);
            var cell = ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Y / CellSize), (int)random.Between(0, _models.Length - 0.001f));
            if (!plants.TryGetValue(cell, out var list))
                plants[cell] = list = [];

            list.Add(new InstanceData(matrix, Vector4.One, 1, receivesShadows: true));
        });

        foreach (var group in plants.GroupBy(static entry => (entry.Key.Column, entry.Key.Row)))
            _cells.Add(group.Key, [.. group.Select(entry => AddCell(_models[entry.Key.Model], entry.Value))]);
    }

    /// <summary>Cuts the plants that are tall enough to hide animals down to stubble, around a place. The hedge that marks the border remains.</summary>
    internal void Bite(Vector2 place, float radius)
    {
        if (IsBorder)
            return;

        foreach (var cell in _cells.Values.SelectMany(static cells => cells))
            cell.Cut(place, radius);
    }

    /// <summary>Cuts everything above an animal's knees around a place, and removes trees of the border completely.</summary>
    internal void Mow(Vector2 place, float radius)
    {
        foreach (var cell in _cells.Values.SelectMany(static cells => cells))
            cell.Cut(place, radius, KneeHeight, isWhole: IsBorder);
    }

    protected override void Update()
    {
        if (IsBorder)
            ShowOwnAnimal();
        if (_bends)
            Bend();
    }

    /// <summary>Makes trees at the arena's border transparent where they would hide the player's animal.</summary>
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
            var reach = MathF.Max(walker.Sight, FoliageWalker.Reach);
            var (low, high) = ((place - new Vector3(reach)) / CellSize, (place + new Vector3(reach)) / CellSize);
            for (var row = (int)MathF.Floor(low.Z); row <= (int)MathF.Floor(high.Z); row++)
            {
                for (var column = (int)MathF.Floor(low.X); column <= (int)MathF.Floor(high.X); column++)
                {
                    if (_cells.TryGetValue((column, row), out var cells))
                        WakeAround(cells, place, reach);
                }
            }
        }

        var seconds = MathF.Min(Runtime.Current.Time.Delta, 0.05f);
        for (var i = _moving.Count - 1; i >= 0; i--)
        {
            if (!_moving[i].Bend(walkers, seconds))
                _moving.RemoveAt(i);
        }
    }

    private void WakeAround(FoliageCell[] cells, Vector3 place, float reach)
    {
        foreach (var cell in cells)
        {
            if (cell.Wake(place, reach))
                _moving.Add(cell);
        }
    }

    private FoliageCell AddCell(Model model, List<InstanceData> plants)
    {
        // The instances have world positions, so the cell's own transform must be neutral.
        var cell = new SceneObject(model.Name, SceneObject).AddComponent<FoliageCell>();
        cell.Transform.SetPose(Vector3.Zero, Quaternion.Identity);
        cell.Plant(model, [.. plants]);
        cell.Shadows = _shadows;
        return cell;
    }
}
