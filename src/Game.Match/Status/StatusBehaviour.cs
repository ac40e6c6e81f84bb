using Game.Match.Effects;

namespace Game.Match.Status;

/// <summary>A kind of buff or debuff: its effect, the events that end it, and the statuses that exclude it.</summary>
/// <remarks>The methods run on the server, for every application, with the data that was created for it.</remarks>
public abstract partial class StatusBehaviour : DataAsset
{
    /// <summary>The index in the order in which statuses run; -1 if <see cref="StatusSystemConfig"/> does not list the status.</summary>
    public int BehaviourKey { get; internal set; } = -1;

    [Field] public BehaviourStackStrategy StackStrategy { get; private set; }

    /// <summary>Whether the status ends when its source is dead or gone. Applications without an end are not affected.</summary>
    [Field] public bool RemoveOnSourceDeath { get; private set; }

    [Field] public bool RemoveOnPlayerDeath { get; private set; }

    /// <summary>Whether the status ends when another player revives the carrier.</summary>
    [Field] public bool RemoveOnAllyRevive { get; private set; }

    /// <summary>Whether the status ends when the carrier revives without help.</summary>
    [Field] public bool RemoveOnSelfRevive { get; private set; }

    [Field] public bool RemoveOnWater { get; private set; }

    /// <summary>The layers on which a carrier must be for water to end the status.</summary>
    [Field] public LayerMask WaterRemovalLayer { get; private set; }

    /// <summary>The statuses that end this one when they are applied.</summary>
    [Field] public List<StatusBehaviour> CancelableBy { get; private set; } = [];

    /// <summary>The statuses that prevent this one while the player carries them.</summary>
    [Field] public List<StatusBehaviour> PreventsApply { get; private set; } = [];

    /// <summary>Creates the data of an application. Source and duration are only passed for the first one.</summary>
    public virtual StatusData? CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null) => new();

    /// <summary>Called when the application becomes active.</summary>
    public virtual void OnApply(StatusData? currentStatusData)
    {
    }

    /// <summary>Called when a new application meets this one; false keeps this one unchanged.</summary>
    public virtual bool OnOverwrite(StatusData? currentStatusData, IReadOnlyDictionary<string, float>? attributes) => true;

    /// <summary>Whether the periodic update is due, a number of ticks after the last one.</summary>
    public virtual bool ShouldUpdate(StatusData? currentStatusData, int elapsedTicks) => false;

    /// <summary>The periodic update.</summary>
    public virtual void FixedUpdateLoop(StatusData? currentStatusData)
    {
    }

    /// <summary>Called when the application is no longer active.</summary>
    public virtual void OnRemove(StatusData? currentStatusData)
    {
    }

    /// <summary>Whether this status prevents another one that lists it in <see cref="PreventsApply"/>.</summary>
    /// <param name="source">The network id of the player who applies the other status.</param>
    /// <param name="target">The network id of the carrier.</param>
    public virtual bool ShouldPreventApply(uint source, uint target) => true;

    /// <summary>Rates the strength of an application, for <see cref="BehaviourStackStrategy.ParallelMax"/>.</summary>
    public interface IParallelMaxPriority
    {
        int GetParallelMaxPriority(StatusData? currentStatusData);
    }
}
