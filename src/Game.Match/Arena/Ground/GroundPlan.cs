using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Answers what the floor of an arena is, exactly as it is drawn.</summary>
/// <remarks>Whoever asks for a kind of ground means the one that the arena was laid out with, whatever a variation makes of it.</remarks>
public sealed class GroundPlan
{
    /// <summary>From the highest layer down, as one steps on them.</summary>
    private static readonly GroundLayer[] FromAbove =
        [GroundLayer.Thicket, GroundLayer.Paving, GroundLayer.Path, GroundLayer.Forest, GroundLayer.Rock, GroundLayer.Soil, GroundLayer.Turf];

    private static readonly GroundLayer[] Floors = [GroundLayer.Rock, GroundLayer.Soil, GroundLayer.Turf];

    private readonly GroundMask _mask;
    private readonly List<(GroundSurface Laid, GroundSurface Shown)> _surfaces;

    /// <param name="meadow">What lies where nothing else does.</param>
    /// <param name="roughness">How far natural edges wander from where they are drawn.</param>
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

    /// <summary>Covers all that lies outside of a rectangle with round corners.</summary>
    public void AddOutside((GroundSurface Laid, GroundSurface Shown) surface, Vector2 min, Vector2 max, float rounding) =>
        _mask.AddOutside(surface.Laid.Layer, NumberOf(surface), min, max, rounding);

    /// <summary>Ends the drawing: what only that needs is let go.</summary>
    public void Finish() => _mask.Finish();

    /// <summary>How far inside of a layer's edge a place lies; negative outside.</summary>
    public float DepthAt(GroundLayer layer, Vector2 place) => _mask.DepthAt(layer, place);

    /// <summary>How far inside of one kind of ground a place lies; negative outside.</summary>
    public float DepthAt(GroundSurface surface, Vector2 place)
    {
        var depth = DepthAt(surface.Layer, place);
        return depth <= 0 || SurfaceAt(surface.Layer, place).Laid == surface ? depth : -GroundMask.Reach;
    }

    /// <summary>The natural floor at a place, whatever was laid or grows on it.</summary>
    public GroundSurface FloorAt(Vector2 place)
    {
        foreach (var layer in Floors)
        {
            if (DepthAt(layer, place) > 0)
                return SurfaceAt(layer, place).Laid;
        }

        return Meadow;
    }

    /// <summary>Whether a place has one kind of ground, be it as its natural floor or on top of that.</summary>
    public bool IsOn(GroundSurface surface, Vector2 place) =>
        surface == Meadow || Array.IndexOf(Floors, surface.Layer) >= 0 ? FloorAt(place) == surface : DepthAt(surface, place) > 0;

    /// <summary>False if a kind of ground is nowhere in a circle.</summary>
    public bool MayBeOn(GroundSurface surface, Vector2 middle, float radius)
    {
        if (surface != Meadow)
            return DepthAt(surface.Layer, middle) > -radius;

        return Array.TrueForAll(Floors, layer => DepthAt(layer, middle) < radius);
    }

    /// <summary>What the floor is; ways cross water on bridges.</summary>
    public BiomeType BiomeAt(Vector2 place) =>
        DepthAt(GroundLayer.Water, place) > 0 && DepthAt(GroundLayer.Path, place) > 0 ? BiomeType.Wood : BelowBridgesAt(place);

    /// <summary>What the floor would be without bridges, below which rivers hang together.</summary>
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

    /// <summary>How far from a place the floor is sure to be the same, as far as the ground can tell.</summary>
    public float RoomAt(Vector2 place)
    {
        var room = MathF.Abs(DepthAt(GroundLayer.Water, place));
        foreach (var layer in FromAbove)
            room = MathF.Min(room, MathF.Abs(DepthAt(layer, place)));

        return room;
    }

    /// <summary>Paints what the floor's materials share, which takes long and may happen beside the frames.</summary>
    public void Paint() => _mask.Paint(Paints);

    /// <summary>Makes the floor's material; more of its layers are drawn for each of the shader's keywords.</summary>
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

    /// <summary>The kind of ground that a layer has at a place or next to it.</summary>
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
