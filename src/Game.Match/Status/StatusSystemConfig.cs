namespace Game.Match.Status;

/// <summary>All statuses in the order in which they run, and all status values.</summary>
/// <remarks>The indices in the two lists are the keys of statuses and values.</remarks>
public sealed partial class StatusSystemConfig : DataAsset
{
    private readonly Dictionary<int, List<StatusBehaviour>> _cancelableMatrix = [];

    [Field] public List<StatusBehaviour> StatusExecutionOrder { get; private set; } = [];

    [Field] public List<StatusValue> StatusValues { get; private set; } = [];

    /// <summary>The statuses that end when this one is applied; null for none.</summary>
    public List<StatusBehaviour>? GetCancelableList(int appliedStatusKey) => _cancelableMatrix.GetValueOrDefault(appliedStatusKey);

    protected override void OnLoad()
    {
        for (var i = 0; i < StatusExecutionOrder.Count; i++)
            StatusExecutionOrder[i].BehaviourKey = i;
        for (var i = 0; i < StatusValues.Count; i++)
            StatusValues[i].ValueKey = i;

        _cancelableMatrix.Clear();
        foreach (var behaviour in StatusExecutionOrder)
        {
            foreach (var applied in behaviour.CancelableBy)
            {
                if (!_cancelableMatrix.TryGetValue(applied.BehaviourKey, out var cancelled))
                    _cancelableMatrix.Add(applied.BehaviourKey, cancelled = []);

                cancelled.Add(behaviour);
            }
        }
    }
}
