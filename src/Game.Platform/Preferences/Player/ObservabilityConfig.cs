namespace Game.Platform.Preferences;

/// <summary>A section of the remote configuration: the reaction to unhandled exceptions.</summary>
public sealed class ObservabilityConfig
{
    public bool ShouldForceQuitOnException { get; set; }
}
