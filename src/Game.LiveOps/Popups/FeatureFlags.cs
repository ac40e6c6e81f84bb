namespace Game.LiveOps.Popups;

/// <summary>What popups can do, fixed when the game starts.</summary>
public sealed record FeatureFlags
{
    public bool DecoyEnableFlag { get; init; } = true;
    public bool RollingOffersEnableFlag { get; init; }
    public bool EnableNativeRenderLogs { get; init; }
}
