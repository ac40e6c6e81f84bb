namespace Game.Match.Status;

/// <summary>A status with one application for each source.</summary>
internal sealed class BehaviourStackBySource : BehaviourStack
{
    private readonly Dictionary<uint, BehaviourInstance> _behaviourBySource = [];

    /// <summary>Finds the application of a source. All applications without a source count as one.</summary>
    public BehaviourInstance? Find(uint? source) => _behaviourBySource.GetValueOrDefault(source.GetValueOrDefault());

    public void Add(BehaviourInstance instance)
    {
        _behaviourBySource[instance.SourceId.GetValueOrDefault()] = instance;
        ActiveBehaviours.Add(instance);
    }

    public override void Remove(BehaviourInstance instance)
    {
        _behaviourBySource.Remove(instance.SourceId.GetValueOrDefault());
        base.Remove(instance);
    }

    public override void Clear()
    {
        _behaviourBySource.Clear();
        base.Clear();
    }
}
