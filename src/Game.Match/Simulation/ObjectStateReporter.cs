using System.Buffers;
using Game.Match.Health;

namespace Game.Match.Simulation;

/// <summary>Tells others when its object is switched on and off, and the triggers that it is in also when it is knocked down or back on its feet.</summary>
[Reusable]
public sealed partial class ObjectStateReporter : Component, IHealth
{
    private readonly List<CollisionTriggerController> _hearDisable = [];
    private readonly List<CollisionTriggerController> _hearHealth = [];

    public event Action<SceneObject>? OnObjectEnable;
    public event Action<SceneObject>? OnObjectDisable;

    public void OnGround(SceneObject? attacker) => Tell(_hearHealth, static (trigger, player) => trigger.OnGround(player));

    public void OnRevive() => Tell(_hearHealth, static (trigger, player) => trigger.OnRevive(player));

    internal void Add(CollisionTriggerController trigger)
    {
        ForgetDisable(trigger);
        ForgetHealth(trigger);
        _hearDisable.Add(trigger);
        _hearHealth.Add(trigger);
    }

    internal void ForgetDisable(CollisionTriggerController trigger) => _hearDisable.Remove(trigger);

    internal void ForgetHealth(CollisionTriggerController trigger) => _hearHealth.Remove(trigger);

    protected override void OnEnable() => OnObjectEnable?.Invoke(SceneObject);

    protected override void OnDisable()
    {
        OnObjectDisable?.Invoke(SceneObject);
        Tell(_hearDisable, static (trigger, tracked) => trigger.OnObjectDisable(tracked));
    }

    /// <summary>Whoever hears of it may leave the list or come back to it meanwhile.</summary>
    private void Tell(List<CollisionTriggerController> triggers, Action<CollisionTriggerController, SceneObject> what)
    {
        var count = triggers.Count;
        var told = ArrayPool<CollisionTriggerController>.Shared.Rent(count);
        triggers.CopyTo(told);
        foreach (var trigger in told.AsSpan(0, count))
            what(trigger, SceneObject);

        ArrayPool<CollisionTriggerController>.Shared.Return(told, clearArray: true);
    }
}
