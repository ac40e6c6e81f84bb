namespace Game.Match.Arena;

/// <summary>How much decoration of an arena is loaded.</summary>
public enum QualityLevel
{
    Low,
    Medium,
    High,
    UltraHigh,
}
