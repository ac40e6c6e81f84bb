namespace Game.Match.Arena;

/// <summary>Names the feature of an arena that its object is: one lake, one bush.</summary>
public sealed partial class BiomeIdentifier : Component
{
    [Field] private byte _id;
    [Field] private BiomeType _biomeType;

    /// <summary>Tells features of one kind apart; 0 for one that nothing needs to find.</summary>
    public byte Id => _id;

    public BiomeType BiomeType => _biomeType;
}
