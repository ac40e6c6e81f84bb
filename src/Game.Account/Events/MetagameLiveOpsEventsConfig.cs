using Protos;

namespace Game.Account.Events;

/// <summary>Who may take part in live events, and how they are shown. Times are seconds.</summary>
public sealed class MetagameLiveOpsEventsConfig
{
    private ConfigEvents _config = new();

    /// <summary>The league that players must have reached.</summary>
    public uint MinPlayerLeague => _config.MinPlayerLeague;

    /// <summary>The feature that opens live events; empty when they are open to all.</summary>
    public string FeatureUnlocked => _config.FeatureUnlocked;

    /// <summary>What players get for looking at an event.</summary>
    public Reward? SeeEventReward => _config.SeeEventReward;

    /// <summary>By how many per cent the placement tiers below the podium grow.</summary>
    public uint RankStep => _config.RankTier;

    public uint NumEventsToShow => _config.NumEventsToShow;

    /// <summary>The time before the end of a currency in which players are warned of it, and the least between two warnings.</summary>
    public long ThresholdToWarnCurrencyExpiration => _config.ThresholdToWarnCurrencyExpiration;

    /// <summary>The least time between two reminders of the events that run; 0 for no reminders.</summary>
    public uint ThresholdToRememberEvents => _config.ThresholdToRememberEvents;

    public void UpdateConfig(ConfigEvents? config) => _config = config ?? new ConfigEvents();
}
