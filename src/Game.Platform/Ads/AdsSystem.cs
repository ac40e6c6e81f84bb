using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Platform.Sound;

namespace Game.Platform.Ads;

/// <summary>Decides where there are ads, and keeps the game quiet while the player watches one.</summary>
/// <remarks>All that it tells can be read by screens, which then follow.</remarks>
public sealed partial class AdsSystem
{
    private const string ConfigKey = "AdsConfig";

    private readonly Observable<AdsConfig> _config = new(RemoteConfig.Get<AdsConfig>(ConfigKey));
    private readonly Observable<bool> _isWatchingAd = new();
    private readonly Observable<bool> _isWaitingReward = new();

    public AdsSystem() => RemoteConfig.Changed += () => _config.Value = RemoteConfig.Get<AdsConfig>(ConfigKey);

    [Dependency] private partial IAdsWrapper Ads { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    /// <summary>An ad hides the game. While it does, there is no other.</summary>
    public bool IsWatchingAd => _isWatchingAd.Value;

    /// <summary>A screen has shown an ad, and waits for what the server gives for it.</summary>
    public bool IsWaitingReward
    {
        get => _isWaitingReward.Value;
        set => _isWaitingReward.Value = value;
    }

    public bool IsReady(AdPlacement placement) => !IsWatchingAd && _config.Value.IsPlacementActive(placement) && Ads.IsReady(placement);

    /// <summary>Shows an ad if there is one, and ends when the player is back.</summary>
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
            // Whoever sells ads must not be able to stop the game.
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
