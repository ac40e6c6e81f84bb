/*
 * Passes its own object to subscribers from the enable and disable callbacks, with a plain
 * delegate for enabling and a listener collection for disabling.
 */
using Game.Platform.Collections;

namespace Game.Match.Simulation;

/// <summary>Raises events when its object is enabled or disabled.</summary>
[Reusable]
public sealed partial class ObjectStateReporter : Component
{
    /// <summary>
    /// Filled only through the accessors of OnObjectDisable, and walked in OnDisable.
    /// </summary>
    private readonly Listeners<Action<SceneObject>> _onDisable = new();

    public event Action<SceneObject>? OnObjectEnable;

    public event Action<SceneObject>? OnObjectDisable { add => _onDisable.Add(value); remove => _onDisable.Remove(value); }

    protected override void OnEnable() => OnObjectEnable?.Invoke(SceneObject);

    protected override void OnDisable()
    {
        foreach (var listener in _onDisable)
            listener(SceneObject);
    }
}
