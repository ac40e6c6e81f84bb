namespace Game.Platform.Preferences;

/// <summary>What players choose from.</summary>
public enum QualityLevel
{
    Low,
    Medium,
    High,
}
