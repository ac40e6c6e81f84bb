using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Looks up the floor of an arena, exactly as it is drawn.</summary>
/// <remarks>Kinds of ground are compared as the arena was designed, even if a variation shows others instead.</remarks>
public sealed class GroundPlan
{
    /// <summary>From the highest layer to the lowest. Players step on the highest layer at a place.</summary>
    private static readonly GroundLayer[] FromAbove =
        [GroundLayer.Thicket, GroundLayer.Paving, GroundLayer.Path, GroundLayer.Forest, GroundLayer.Rock, GroundLayer.Soil, GroundLayer.Turf];

    private static readonly GroundLayer[] Floors = [GroundLayer.Rock, GroundLayer.Soil, GroundLayer.Turf];

    private readonly GroundMask _mask;
    private readonly List<(GroundSurface Laid, GroundSurface Shown)> _surfaces;

    /// <param name="meadow">Ground where no shape covers it.</param>
    /// <param name="roughness">How far natural edges deviate from the drawn shapes, in world units.</param>
    public GroundPlan(Vector2 min, Vector2 size, int resolution, (GroundSurface Laid, GroundSurface Shown) meadow, float roughness)
    {
        _mask = new GroundMask(min, size, resolution) { Roughness = roughness };
        _surfaces = [meadow];
    }

    private GroundSurface Meadow => _surfaces[0].Laid;

    private GroundPaint[] Paints => [.. _surfaces.Select(static surface => surface.Shown.Paint)];

    public void Add(GroundShape shape)
    {
        if (shape.Removes)
            _mask.Remove(shape.Laid.Layer, shape.Points);
        else
            _mask.Add(shape.Laid.Layer, NumberOf((shape.Laid, shape.Surface)), shape.Points);
    }

    /// <summary>Covers everything outside of a rectangle with round corners.</summary>
    public void AddOutside((GroundSurface Laid, GroundSurface Shown) surface, Vector2 min, Vector2 max, float rounding) =>
        _mask.AddOutside(surface.Laid.Layer, NumberOf(surface), min, max, rounding);

    /// <summary>Finishes the drawing and frees the memory that only drawing needs.</summary>
    public void Finish() => _mask.Finish();

    /// <summary>Returns how deep a place lies inside of a layer's shapes, in world units; negative outside.</summary>
    public float DepthAt(GroundLayer layer, Vector2 place) => _mask.DepthAt(layer, place);

    /// <summary>Returns how deep a place lies inside of one kind of ground, in world units; negative outside.</summary>
    public float DepthAt(GroundSurface surface, Vector2 place)
    {
        var depth = DepthAt(surface.Layer, place);
        return depth <= 0 || SurfaceAt(surface.Layer, place).Laid == surface ? depth : -GroundMask.Reach;
    }

    /// <summary>Returns the natural floor at a place, below paths, water and plants.</summary>
    public GroundSurface FloorAt(Vector2 place)
    {
        foreach (var layer in Floors)
        {
            if (DepthAt(layer, place) > 0)
                return SurfaceAt(layer, place).Laid;
        }

        return Meadow;
    }

    /// <summary>True if a place has this kind of ground, as its natural floor or on top of it.</summary>
    public bool IsOn(GroundSurface surface, Vector2 place) =>
        surface == Meadow || Array.IndexOf(Floors, surface.Layer) >= 0 ? FloorAt(place) == surface : DepthAt(surface, place) > 0;

    /// <summary>False if a kind of ground is certainly nowhere in a circle.</summary>
    public bool MayBeOn(GroundSurface surface, Vector2 middle, float radius)
    {
        if (surface != Meadow)
            return DepthAt(surface.Layer, middle) > -radius;

        return Array.TrueForAll(Floors, layer => DepthAt(layer, middle) < radius);
    }

    /// <summary>Returns the biome of the floor. Where a path crosses water there is a bridge.</summary>
    public BiomeType BiomeAt(Vector2 place) =>
        DepthAt(GroundLayer.Water, place) > 0 && DepthAt(GroundLayer.Path, place) > 0 ? BiomeType.Wood : BelowBridgesAt(place);

    /// <summary>Returns the biome of the floor without bridges, so that a river is not divided by them.</summary>
    public BiomeType BelowBridgesAt(Vector2 place)
    {
        if (DepthAt(GroundLayer.Water, place) > 0)
            return SurfaceAt(GroundLayer.Water, place).Shown.Biome;

        foreach (var layer in FromAbove)
        {
            if (DepthAt(layer, place) > 0)
                return SurfaceAt(layer, place).Shown.Biome;
        }

        return _surfaces[0].Shown.Biome;
    }

    /// <summary>Returns a radius around a place within which the floor is the same, as far as the layers' edges tell.</summary>
    public float RoomAt(Vector2 place)
    {
        var room = MathF.Abs(DepthAt(GroundLayer.Water, place));
        foreach (var layer in FromAbove)
            room = MathF.Min(room, MathF.Abs(DepthAt(layer, place)));

        return room;
    }

    /// <summary>Creates the textures that the floor's materials share. This takes long and can run on another thread.</summary>
    public void Paint() => _mask.Paint(Paints);

    /// <summary>Creates a material for the floor. Each keyword lets the shader draw more layers.</summary>
    public Material CreateMaterial(params ReadOnlySpan<string> keywords)
    {
        var material = new Material("Ground");
        foreach (var keyword in keywords)
            material.EnableKeyword(keyword);

        var paints = Paints;
        _mask.Apply(material, paints);
        material.SetColor("_Meadow", paints[0].Color);
        material.SetFloat("_MeadowStyle", paints[0].Style);
        return material;
    }

    /// <summary>Returns the kind of ground that a layer has at a place or next to it.</summary>
    private (GroundSurface Laid, GroundSurface Shown) SurfaceAt(GroundLayer layer, Vector2 place) => _surfaces[_mask.PaintAt(layer, place)];

    private byte NumberOf((GroundSurface Laid, GroundSurface Shown) surface)
    {
        var number = _surfaces.IndexOf(surface);
        if (number >= 0)
            return (byte)number;

        if (_surfaces.Count == GroundMask.MaximumPaints)
            throw new InvalidOperationException($"An arena cannot have more than {GroundMask.MaximumPaints} kinds of ground.");

        _surfaces.Add(surface);
        return (byte)(_surfaces.Count - 1);
    }
}
