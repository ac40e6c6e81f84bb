namespace Game.LiveOps.Popups;

/// <summary>The enabled features of popups. Constant during a session.</summary>
public sealed record FeatureFlags
{
    public bool DecoyEnableFlag { get; init; } = true;
    public bool RollingOffersEnableFlag { get; init; }
    public bool EnableNativeRenderLogs { get; init; }
}
