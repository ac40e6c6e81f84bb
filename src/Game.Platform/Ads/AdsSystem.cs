using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Platform.Sound;

namespace Game.Platform.Ads;

/// <summary>Decides which placements show ads, and silences the game while the player watches one.</summary>
/// <remarks>Its properties are observable: bindings that read them are updated.</remarks>
public sealed partial class AdsSystem
{
    private const string ConfigKey = "AdsConfig";

    private readonly Observable<AdsConfig> _config = new(RemoteConfig.Get<AdsConfig>(ConfigKey));
    private readonly Observable<bool> _isWatchingAd = new();
    private readonly Observable<bool> _isWaitingReward = new();

    public AdsSystem() => RemoteConfig.Changed += () => _config.Value = RemoteConfig.Get<AdsConfig>(ConfigKey);

    [Dependency] private partial IAdsWrapper Ads { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    /// <summary>Whether an ad covers the game. No other ad starts meanwhile.</summary>
    public bool IsWatchingAd => _isWatchingAd.Value;

    /// <summary>Whether a screen has shown an ad and waits for the reward from the server.</summary>
    public bool IsWaitingReward
    {
        get => _isWaitingReward.Value;
        set => _isWaitingReward.Value = value;
    }

    public bool IsReady(AdPlacement placement) => !IsWatchingAd && _config.Value.IsPlacementActive(placement) && Ads.IsReady(placement);

    /// <summary>Shows an ad if one is available. Ends when the player is back in the game.</summary>
    public async Task<AdOutcome> WatchAd(AdPlacement placement)
    {
        if (!IsReady(placement))
            return AdOutcome.Failed;

        ObservabilityToolsWrapper.Log($"Starting {Ads.GetType().Name} watch ad");
        _isWatchingAd.Value = Session.PreventBackgroundDisconnect = true;
        SoundsManager.MuteAll();
        try
        {
            return await Ads.Show(placement);
        }
        catch (Exception exception)
        {
            // An exception in an ad library must not stop the game.
            ObservabilityToolsWrapper.RecordException(exception);
            return AdOutcome.Failed;
        }
        finally
        {
            SoundsManager.UnmuteAll();
            _isWatchingAd.Value = Session.PreventBackgroundDisconnect = false;
        }
    }
}
