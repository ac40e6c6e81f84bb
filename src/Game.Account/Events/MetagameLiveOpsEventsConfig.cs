using Protos;

namespace Game.Account.Events;

/// <summary>The conditions for taking part in live events, and how the client presents them. Times are in seconds.</summary>
public sealed class MetagameLiveOpsEventsConfig
{
    private ConfigEvents _config = new();

    /// <summary>The league that players must have reached.</summary>
    public uint MinPlayerLeague => _config.MinPlayerLeague;

    /// <summary>The feature that must be unlocked for live events; empty if there is none.</summary>
    public string FeatureUnlocked => _config.FeatureUnlocked;

    /// <summary>The reward for looking at an event.</summary>
    public Reward? SeeEventReward => _config.SeeEventReward;

    /// <summary>The size of the ranking groups below the first three places, in per cent.</summary>
    public uint RankStep => _config.RankTier;

    public uint NumEventsToShow => _config.NumEventsToShow;

    /// <summary>Players are warned when a currency expires within this time, and at most once in this time.</summary>
    public long ThresholdToWarnCurrencyExpiration => _config.ThresholdToWarnCurrencyExpiration;

    /// <summary>The shortest time between two reminders of running events; 0 for no reminders.</summary>
    public uint ThresholdToRememberEvents => _config.ThresholdToRememberEvents;

    public void UpdateConfig(ConfigEvents? config) => _config = config ?? new ConfigEvents();
}
