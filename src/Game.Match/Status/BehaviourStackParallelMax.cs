namespace Game.Match.Status;

/// <summary>A status of which only the strongest application is active. The time of the others runs on.</summary>
internal sealed class BehaviourStackParallelMax(StatusBehaviour.IParallelMaxPriority priorities) : BehaviourStack
{
    public BehaviourInstance? ActiveInstance { get; set; }

    public override bool IsInForce(BehaviourInstance instance) => instance == ActiveInstance;

    /// <summary>Whether an application is stronger than the active one. In a tie, the active one stays.</summary>
    public bool Outranks(StatusData? data) =>
        ActiveInstance == null || priorities.GetParallelMaxPriority(data) > priorities.GetParallelMaxPriority(ActiveInstance.Data);

    public override void Remove(BehaviourInstance instance)
    {
        base.Remove(instance);
        if (instance == ActiveInstance)
            ActiveInstance = null;
    }

    public override void Clear()
    {
        ActiveInstance = null;
        base.Clear();
    }

    /// <summary>Finds the strongest application; the oldest one in a tie.</summary>
    public BehaviourInstance? FindStrongest()
    {
        BehaviourInstance? strongest = null;
        foreach (var instance in ActiveBehaviours)
        {
            if (strongest == null || priorities.GetParallelMaxPriority(instance.Data) > priorities.GetParallelMaxPriority(strongest.Data))
                strongest = instance;
        }

        return strongest;
    }
}
