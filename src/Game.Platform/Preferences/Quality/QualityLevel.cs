namespace Game.Platform.Preferences;

/// <summary>The levels that players can choose.</summary>
public enum QualityLevel
{
    Low,
    Medium,
    High,
}
