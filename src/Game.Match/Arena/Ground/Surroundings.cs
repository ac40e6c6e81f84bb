namespace Game.Match.Arena;

/// <summary>Ground all around an arena.</summary>
public sealed partial class Surroundings : IContentRecord
{
    [Field] public GroundSurface Surface { get; private set; } = null!;

    /// <summary>How far inside of the arena's walls it begins.</summary>
    [Field] public float Inset { get; private set; }
}
