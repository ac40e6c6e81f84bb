using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Identifies a feature of the arena: one lake, one bush.</summary>
public sealed partial class BiomeIdentifier : Behaviour
{
    [Field] private byte _id;
    [Field] private BiomeType _biomeType;

    /// <summary>Number among features of the same biome. The arena assigns one to features without a number.</summary>
    public byte Id => _id;

    public BiomeType BiomeType => _biomeType;

    /// <summary>Sets the feature's biome and its number on the arena's map.</summary>
    public void Identify(BiomeType biomeType, byte id)
    {
        (_biomeType, _id) = (biomeType, id);
        Register();
    }

    protected override void Start() => Register();

    private void Register()
    {
        if (GameCore.Instance is { BiomeManager: { } biomes })
            biomes.InjectObject(SceneObject, _biomeType, _id);
    }
}
