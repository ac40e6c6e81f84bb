using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Names the feature of an arena that its object is: one lake, one bush.</summary>
public sealed partial class BiomeIdentifier : Behaviour
{
    [Field] private byte _id;
    [Field] private BiomeType _biomeType;

    /// <summary>Tells features of one kind apart; the arena gives one to those that have none.</summary>
    public byte Id => _id;

    public BiomeType BiomeType => _biomeType;

    /// <summary>Takes the number under which the arena's map has the feature.</summary>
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
