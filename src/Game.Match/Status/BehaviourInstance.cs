using Game.Match.Effects;
using Game.Match.Health;

namespace Game.Match.Status;

/// <summary>One application of a status to a player.</summary>
internal sealed class BehaviourInstance : IStatusBehaviourInstance
{
    /// <summary>The ticks that are left; none lasts for good.</summary>
    public int? Duration { get; set; }

    /// <summary>The network id of whoever applied it.</summary>
    public uint? SourceId { get; set; }

    /// <summary>Only known when the status ends with its source.</summary>
    public HealthController? SourceHealthController { get; set; }

    /// <summary>Shown while it lasts.</summary>
    public EffectType Effect { get; set; }

    public StatusData? Data { get; set; }

    /// <summary>Ticks since the periodic work last ran.</summary>
    public int UpdateTickCounter { get; set; }

    /// <summary>What had changed the carrier's health when the instance last looked.</summary>
    public ChangeHealthOrigin LastChangeHealthOrigin { get; set; }

    /// <summary>Ends in this very tick.</summary>
    public bool IsLeaving { get; set; }

    /// <summary>It acts no more.</summary>
    public bool HasEnded { get; set; }

    /// <summary>Whoever applied it may still have it in hand, so that it cannot stand for another application.</summary>
    public bool IsHeld { get; set; }

    /// <summary>Forgets what it stood for.</summary>
    public void StartOver()
    {
        (Duration, SourceId, SourceHealthController, Effect, Data) = (null, null, null, EffectType.None, null);
        (UpdateTickCounter, LastChangeHealthOrigin, IsLeaving, HasEnded) = (0, ChangeHealthOrigin.Unknown, false, false);
    }

    public void Remove() => Duration = 0;

    public void AddTicksToDuration(int ticks) => Duration = Duration.GetValueOrDefault() + ticks;

    public void SetTicksDuration(int? ticks) => Duration = ticks;
}
