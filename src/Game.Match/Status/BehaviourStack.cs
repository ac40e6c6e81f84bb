namespace Game.Match.Status;

/// <summary>All applications of one status to one player, the oldest first.</summary>
internal class BehaviourStack
{
    public List<BehaviourInstance> ActiveBehaviours { get; } = [];

    /// <summary>Whether an instance is active. Otherwise a stronger one suppresses it.</summary>
    public virtual bool IsInForce(BehaviourInstance instance) => true;

    public virtual void Remove(BehaviourInstance instance) => ActiveBehaviours.Remove(instance);

    public virtual void Clear() => ActiveBehaviours.Clear();
}
