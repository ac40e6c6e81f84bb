using Game.Match.Effects;

namespace Game.Match.Status;

/// <summary>A kind of buff or debuff: when it ends, what it does not go with, and what it does.</summary>
/// <remarks>The hooks run on the server, for every application with the data that it was created with.</remarks>
public abstract partial class StatusBehaviour : DataAsset
{
    /// <summary>The place in the order in which statuses run; -1 until <see cref="StatusSystemConfig"/> lists it.</summary>
    public int BehaviourKey { get; internal set; } = -1;

    [Field] public BehaviourStackStrategy StackStrategy { get; private set; }

    /// <summary>Ends, unless it lasts for good, when its source is dead or gone.</summary>
    [Field] public bool RemoveOnSourceDeath { get; private set; }

    [Field] public bool RemoveOnPlayerDeath { get; private set; }

    /// <summary>Ends when somebody else helps the carrier up.</summary>
    [Field] public bool RemoveOnAllyRevive { get; private set; }

    /// <summary>Ends when the carrier gets up by himself.</summary>
    [Field] public bool RemoveOnSelfRevive { get; private set; }

    [Field] public bool RemoveOnWater { get; private set; }

    /// <summary>The layers on which a carrier has to be for water to end the status.</summary>
    [Field] public LayerMask WaterRemovalLayer { get; private set; }

    /// <summary>Applying any of these ends the status.</summary>
    [Field] public List<StatusBehaviour> CancelableBy { get; private set; } = [];

    /// <summary>While the player carries any of these, the status is not applied.</summary>
    [Field] public List<StatusBehaviour> PreventsApply { get; private set; } = [];

    /// <summary>Makes what one application needs to remember. Source and duration are only known for the first one.</summary>
    public virtual StatusData? CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null) => new();

    /// <summary>The application starts to act.</summary>
    public virtual void OnApply(StatusData? currentStatusData)
    {
    }

    /// <summary>A new application meets this one; false leaves this one as it was.</summary>
    public virtual bool OnOverwrite(StatusData? currentStatusData, IReadOnlyDictionary<string, float>? attributes) => true;

    /// <summary>Whether the periodic work is due, so many ticks after it last ran.</summary>
    public virtual bool ShouldUpdate(StatusData? currentStatusData, int elapsedTicks) => false;

    /// <summary>The periodic work.</summary>
    public virtual void FixedUpdateLoop(StatusData? currentStatusData)
    {
    }

    /// <summary>The application stops acting.</summary>
    public virtual void OnRemove(StatusData? currentStatusData)
    {
    }

    /// <summary>Whether this status really keeps out one that lists it in <see cref="PreventsApply"/>.</summary>
    /// <param name="source">The network id of whoever applies the other status.</param>
    /// <param name="target">The network id of the carrier.</param>
    public virtual bool ShouldPreventApply(uint source, uint target) => true;

    /// <summary>Tells which of several applications is the strongest; <see cref="BehaviourStackStrategy.ParallelMax"/> asks.</summary>
    public interface IParallelMaxPriority
    {
        int GetParallelMaxPriority(StatusData? currentStatusData);
    }
}
