using System.Numerics;
using Engine.Rendering;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>Places objects of one kind wherever the arena's floor suits them. The places are the same in every match.</summary>
public abstract partial class Growth : Behaviour
{
    /// <summary>Maximum distance of an object from the middle of its grid cell, as a share of the cell.</summary>
    private const float Scatter = 0.42f;

    /// <summary>Size of a grid cell in world units.</summary>
    [Field] private float _spacing = 1;

    [Field] private Vector2 _size = new(0.85f, 1.2f);

    /// <summary>Share of the ground that patches cover, from 0 to 1.</summary>
    [Field] private float _share = 1;

    /// <summary>Width of the patches in world units.</summary>
    [Field] private float _patch = 7;

    /// <summary>
    /// Restricts growth to a band. Each point has X and Z relative to the object, and the band's radius there. Empty for the whole arena.
    /// </summary>
    [Field] private Vector3[] _within = [];

    /// <summary>Grounds on which the objects grow; empty for all.</summary>
    [Field] private GroundSurface[] _on = [];

    // Allowed range of depths inside each kind of floor, in world units. Negative depths are outside of it.
    [Field] private Vector2 _path = new(-9, -0.35f);
    [Field] private Vector2 _paving = new(-9, -0.35f);
    [Field] private Vector2 _water = new(-9, -0.5f);
    [Field] private Vector2 _thicket = new(-9, 0);
    [Field] private Vector2 _forest = new(-9, 9);

    /// <summary>Allowed range of distances from the arena's walls, in world units. Negative distances are inside.</summary>
    [Field] private Vector2 _beyond = new(float.MinValue, 0);

    /// <summary>True for objects at the arena's border, where nothing else stands.</summary>
    protected bool IsBorder => _beyond.Y > 0;

    /// <summary>The seed for random places. It has to differ between kinds of objects, so that they do not get the same places.</summary>
    protected abstract int Seed { get; }

    /// <summary>Finds all places and passes each on, with a random size and a random source for further properties.</summary>
    private protected void Grow(ILand land, Action<Vector2, float, PlaceRandom> add)
    {
        Vector3[] band = [.. _within.Select(point => new Vector3(Transform.TransformPoint(new Vector3(point.X, 0, point.Y)).ToVector2(), point.Z))];
        var reach = new Vector2(MathF.Max(0, _beyond.Y));
        var (min, max) = (land.Min - reach, land.Max + reach);
        if (band.Length > 0)
        {
            min = Vector2.Max(min, band.Aggregate(max, static (low, point) => Vector2.Min(low, point.AsVector2() - new Vector2(point.Z))));
            max = Vector2.Min(max, band.Aggregate(min, static (high, point) => Vector2.Max(high, point.AsVector2() + new Vector2(point.Z))));
        }

        var blocks = new BlockMap(min, max, middle => MaySuit(land, middle));
        (min, max) = (min / _spacing, max / _spacing);
        var random = new PlaceRandom(Seed);
        for (var row = (int)MathF.Floor(min.Y); row < max.Y; row++)
        {
            for (var column = (int)MathF.Floor(min.X); column < max.X; column++)
            {
                random.Begin(column, row);
                // Every other row is shifted, so that it looks less like a planted field.
                var offset = new Vector2(0.5f + (row & 1) * 0.5f + random.Between(-Scatter, Scatter), 0.5f + random.Between(-Scatter, Scatter));
                var place = (new Vector2(column, row) + offset) * _spacing;
                if (blocks[place] && IsInBand(band, place) && Suits(land, place))
                    add(place, random.Between(_size.X, _size.Y), random);
            }
        }
    }

    /// <summary>False if nothing can grow in the whole block around a place. One such check saves many checks of single places.</summary>
    private bool MaySuit(ILand land, Vector2 middle)
    {
        const float reach = BlockMap.Reach;
        var ground = land.Ground;
        return IsNear(land.DistanceOutside(middle), _beyond)
            && IsNear(ground.DepthAt(GroundLayer.Path, middle), _path)
            && IsNear(ground.DepthAt(GroundLayer.Water, middle), _water)
            && IsNear(ground.DepthAt(GroundLayer.Thicket, middle), _thicket)
            && IsNear(ground.DepthAt(GroundLayer.Forest, middle), _forest)
            && IsNear(ground.DepthAt(GroundLayer.Paving, middle), _paving)
            && (_on.Length == 0 || Array.Exists(_on, floor => ground.MayBeOn(floor, middle, reach)));

        static bool IsNear(float value, Vector2 range) => value + reach >= range.X && value - reach <= range.Y;
    }

    private bool Suits(ILand land, Vector2 place)
    {
        if (!IsWithin(land.DistanceOutside(place), _beyond))
            return false;

        var ground = land.Ground;
        return IsWithin(ground.DepthAt(GroundLayer.Path, place), _path)
            && IsWithin(ground.DepthAt(GroundLayer.Water, place), _water)
            && IsWithin(ground.DepthAt(GroundLayer.Thicket, place), _thicket)
            && IsWithin(ground.DepthAt(GroundLayer.Forest, place), _forest)
            && IsWithin(ground.DepthAt(GroundLayer.Paving, place), _paving)
            && (_on.Length == 0 || Array.Exists(_on, floor => ground.IsOn(floor, place)))
            && (_share >= 1 || Perlin.Noise(place.X / _patch + Seed % 97, place.Y / _patch) < _share);
    }

    private static bool IsInBand(Vector3[] band, Vector2 place)
    {
        for (var i = 0; i < band.Length; i++)
        {
            var (from, to) = (band[Math.Max(i - 1, 0)], band[i]);
            var (away, axis) = (place - from.AsVector2(), to.AsVector2() - from.AsVector2());
            var along = Math.Clamp(Vector2.Dot(away, axis) / MathF.Max(axis.LengthSquared(), 1e-6f), 0, 1);
            if ((away - axis * along).Length() < from.Z + (to.Z - from.Z) * along)
                return true;
        }

        return band.Length == 0;
    }

    private static bool IsWithin(float value, Vector2 range) => value >= range.X && value <= range.Y;
}
