namespace Engine;

/// <summary>An object pool: keeps destroyed objects whose parts are all <see cref="ReusableAttribute">reusable</see>, for the next copies of their templates.</summary>
internal sealed class ObjectReserve
{
    /// <summary>Whoever still knows a destroyed object has found out by then, and does not take the new one for it.</summary>
    private const int FramesApart = 60;

    private readonly Dictionary<SceneObject, Queue<Idle>> _idle = [];
    private readonly Dictionary<Type, Component> _fresh = [];

    public SceneObject? Take(SceneObject template) =>
        _idle.TryGetValue(template, out var queue) && queue.TryPeek(out var first) && Runtime.Current.Time.FrameCount - first.Frame >= FramesApart
            ? queue.Dequeue().SceneObject
            : null;

    /// <param name="isKnown">Somebody may still hold it for what it was.</param>
    public void Keep(SceneObject sceneObject, SceneObject template, bool isKnown)
    {
        if (!_idle.TryGetValue(template, out var queue))
            _idle[template] = queue = new Queue<Idle>();

        queue.Enqueue(new Idle(sceneObject, isKnown ? Runtime.Current.Time.FrameCount : int.MinValue / 2));
    }

    /// <summary>A component of the same class that never lives: what a new one looks like.</summary>
    public Component Fresh(Component component)
    {
        if (!_fresh.TryGetValue(component.GetType(), out var fresh))
            _fresh[component.GetType()] = fresh = (Component)component.CreateSame();

        return fresh;
    }

    /// <summary>Lets go of everything, so that nothing of a scene outlives it.</summary>
    public void Clear()
    {
        _idle.Clear();
        _fresh.Clear();
    }

    private readonly record struct Idle(SceneObject SceneObject, int Frame);
}
