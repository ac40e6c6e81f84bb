namespace Game.Match.Arena;

/// <summary>A ring of ground around an arena.</summary>
public sealed partial class Surroundings : IContentRecord
{
    [Field] public GroundSurface Surface { get; private set; } = null!;

    /// <summary>How far inside of the arena's walls the ring begins, in world units.</summary>
    [Field] public float Inset { get; private set; }
}
