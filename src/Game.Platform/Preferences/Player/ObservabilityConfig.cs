namespace Game.Platform.Preferences;

/// <summary>A section of the remote configuration: what happens after a failure that nobody caught.</summary>
public sealed class ObservabilityConfig
{
    public bool ShouldForceQuitOnException { get; set; }
}
