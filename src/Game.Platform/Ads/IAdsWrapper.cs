namespace Game.Platform.Ads;

/// <summary>The places in the game that show ads. The remote settings use these names.</summary>
public enum AdPlacement
{
    /// <summary>Between a match and the menus, without a reward.</summary>
    SummaryScreen,

    MultiplyRewards,
    SpeedUpCrate,
    LuckySpin,

    /// <summary>The road of rewards for ads.</summary>
    YarvoTV,
}

public enum AdOutcome
{
    /// <summary>The player has watched to the end, so the reward can be requested from the server.</summary>
    Watched,

    ClosedEarly,

    /// <summary>No ad was available, or it could not be shown.</summary>
    Failed,
}

/// <summary>Shows ads.</summary>
public interface IAdsWrapper
{
    /// <summary>Whether an ad is available. Bindings that read it are updated.</summary>
    bool IsReady(AdPlacement placement);

    /// <summary>Shows an ad. Ends when the player is back in the game.</summary>
    Task<AdOutcome> Show(AdPlacement placement);
}

/// <summary>Replaces the ads in programs without ads.</summary>
[Service<IAdsWrapper>(IsDefault = true)]
public sealed class NullAdsWrapper : IAdsWrapper
{
    public bool IsReady(AdPlacement placement) => false;
    public Task<AdOutcome> Show(AdPlacement placement) => Task.FromResult(AdOutcome.Failed);
}
