namespace Game.Match.Simulation;

/// <summary>Tells others when its object is switched on and off.</summary>
[Reusable]
public sealed partial class ObjectStateReporter : Component
{
    public event Action<SceneObject>? OnObjectEnable;
    public event Action<SceneObject>? OnObjectDisable;

    protected override void OnEnable() => OnObjectEnable?.Invoke(SceneObject);

    protected override void OnDisable() => OnObjectDisable?.Invoke(SceneObject);
}
