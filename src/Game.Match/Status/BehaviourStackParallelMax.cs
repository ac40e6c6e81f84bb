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

    /// <summary>Activates the strongest application, and the oldest one in a tie, after the active one has ended.</summary>
    public BehaviourInstance? Promote()
    {
        foreach (var instance in ActiveBehaviours)
        {
            if (Outranks(instance.Data))
                ActiveInstance = instance;
        }

        return ActiveInstance;
    }
}
