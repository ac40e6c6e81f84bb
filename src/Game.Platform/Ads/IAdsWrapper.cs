namespace Game.Platform.Ads;

/// <summary>The places of the game that ask for an ad. The remote settings name them like this.</summary>
public enum AdPlacement
{
    /// <summary>Between a match and the menus. It brings nothing.</summary>
    SummaryScreen,

    MultiplyRewards,
    SpeedUpCrate,
    LuckySpin,

    /// <summary>The road of rewards for ads.</summary>
    YarvoTV,
}

public enum AdOutcome
{
    /// <summary>To the end: the server can be asked for the reward.</summary>
    Watched,

    ClosedEarly,

    /// <summary>There was none, or it could not be shown.</summary>
    Failed,
}

/// <summary>Shows ads.</summary>
public interface IAdsWrapper
{
    /// <summary>Whether there is one at hand. Whoever reads it on a screen hears of changes.</summary>
    bool IsReady(AdPlacement placement);

    /// <summary>Shows one, and ends when the player is back in the game.</summary>
    Task<AdOutcome> Show(AdPlacement placement);
}

/// <summary>Holds where nobody could see ads.</summary>
[Service<IAdsWrapper>(IsDefault = true)]
public sealed class NullAdsWrapper : IAdsWrapper
{
    public bool IsReady(AdPlacement placement) => false;
    public Task<AdOutcome> Show(AdPlacement placement) => Task.FromResult(AdOutcome.Failed);
}
