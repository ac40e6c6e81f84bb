namespace Engine;

/// <summary>
/// An object pool: keeps destroyed objects whose components are all <see cref="ReusableAttribute">reusable</see>, for the next copies of
/// their templates.
/// </summary>
internal sealed class ObjectReserve
{
    /// <summary>
    /// How many frames a destroyed object waits before it is reused. Code that still refers to it notices the destruction in this time, and
    /// cannot mistake the new object for the old one.
    /// </summary>
    private const int FramesApart = 60;

    private readonly Dictionary<SceneObject, Queue<Idle>> _idle = [];
    private readonly Dictionary<Type, Component> _fresh = [];

    public SceneObject? Take(SceneObject template) =>
        _idle.TryGetValue(template, out var queue) && queue.TryPeek(out var first) && Runtime.Current.Time.FrameCount - first.Frame >= FramesApart
            ? queue.Dequeue().SceneObject
            : null;

    /// <param name="isKnown">Whether other code may still refer to the destroyed object, so that it must wait.</param>
    public void Keep(SceneObject sceneObject, SceneObject template, bool isKnown)
    {
        if (!_idle.TryGetValue(template, out var queue))
            _idle[template] = queue = new Queue<Idle>();

        queue.Enqueue(new Idle(sceneObject, isKnown ? Runtime.Current.Time.FrameCount : int.MinValue / 2));
    }

    /// <summary>An unused component of the same class, which provides the initial values of a new one.</summary>
    public Component Fresh(Component component)
    {
        if (!_fresh.TryGetValue(component.GetType(), out var fresh))
            _fresh[component.GetType()] = fresh = (Component)component.CreateSame();

        return fresh;
    }

    /// <summary>Removes all objects, so that nothing of a closed scene stays in memory.</summary>
    public void Clear()
    {
        _idle.Clear();
        _fresh.Clear();
    }

    private readonly record struct Idle(SceneObject SceneObject, int Frame);
}
