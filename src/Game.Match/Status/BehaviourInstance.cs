using Game.Match.Effects;
using Game.Match.Health;

namespace Game.Match.Status;

/// <summary>One application of a status to a player.</summary>
internal sealed class BehaviourInstance : IStatusBehaviourInstance
{
    /// <summary>Remaining ticks; null for no end.</summary>
    public int? Duration { get; set; }

    /// <summary>The network id of the player who applied the status; null for none.</summary>
    public uint? SourceId { get; set; }

    /// <summary>The health of the source. Only set if the status ends with its source.</summary>
    public HealthController? SourceHealthController { get; set; }

    /// <summary>The effect that is shown while the status lasts.</summary>
    public EffectType Effect { get; set; }

    public StatusData? Data { get; set; }

    /// <summary>Ticks since the periodic work last ran.</summary>
    public int UpdateTickCounter { get; set; }

    /// <summary>The cause of the last change of the carrier's health, as seen by this instance.</summary>
    public ChangeHealthOrigin LastChangeHealthOrigin { get; set; }

    /// <summary>Whether the instance ends in this tick.</summary>
    public bool IsLeaving { get; set; }

    /// <summary>Whether the instance has ended and no longer acts.</summary>
    public bool HasEnded { get; set; }

    /// <summary>Whether a caller may still hold the instance, so that it cannot be reused.</summary>
    public bool IsHeld { get; set; }

    /// <summary>Resets the instance for reuse.</summary>
    public void StartOver()
    {
        (Duration, SourceId, SourceHealthController, Effect, Data) = (null, null, null, EffectType.None, null);
        (UpdateTickCounter, LastChangeHealthOrigin, IsLeaving, HasEnded) = (0, ChangeHealthOrigin.Unknown, false, false);
    }

    public void Remove() => Duration = 0;

    public void AddTicksToDuration(int ticks) => Duration = Duration.GetValueOrDefault() + ticks;

    public void SetTicksDuration(int? ticks) => Duration = ticks;
}
