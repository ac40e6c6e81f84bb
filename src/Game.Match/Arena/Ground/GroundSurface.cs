using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>A kind of ground: its look and its biome.</summary>
public sealed partial class GroundSurface : DataAsset
{
    [Field] private GroundLayer _layer;
    [Field] private Color _color;

    /// <summary>Pattern of the layer, as numbered by the "Ground" shader.</summary>
    [Field] private int _style;

    [Field] private BiomeType _biome;

    /// <summary>Template that is created once for every connected area, with the logic of a lake or a bush.</summary>
    [Field] private SceneObject? _feature;

    public GroundLayer Layer => _layer;
    public BiomeType Biome => _biome;
    public GroundPaint Paint => new(_color, _style);
    public SceneObject? Feature => _feature;
}
