namespace Game.Match.Arena;

/// <summary>How much of an arena's dressing a machine gets to see.</summary>
public enum QualityLevel
{
    Low,
    Medium,
    High,
    UltraHigh,
}
