namespace Game.Match.Arena;

/// <summary>Names the feature of an arena that its object is: one lake, one bush.</summary>
public sealed partial class BiomeIdentifier : Component
{
    /// <summary>Tells features of one kind apart; 0 for one that nothing needs to find.</summary>
    [Field] public byte Id { get; private set; }
    [Field] public BiomeType BiomeType { get; private set; }
}
