using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>A kind of ground: what it looks like, and what it is to those who walk on it.</summary>
public sealed partial class GroundSurface : DataAsset
{
    [Field] private GroundLayer _layer;
    [Field] private Color _color;

    /// <summary>Which pattern of its layer the "Ground" shader draws.</summary>
    [Field] private int _style;

    [Field] private BiomeType _biome;

    /// <summary>Made once for every patch that hangs together: the lake that lets swim, the bush that hides.</summary>
    [Field] private SceneObject? _feature;

    public GroundLayer Layer => _layer;
    public BiomeType Biome => _biome;
    public GroundPaint Paint => new(_color, _style);
    public SceneObject? Feature => _feature;
}
