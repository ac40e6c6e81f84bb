namespace Game.Match.Simulation;

/// <summary>Handlers that wait for a start. Those added after the start are called at once.</summary>
internal struct StartHandlers
{
    private List<Action<SceneObject>>? _waiting;

    public bool HasStarted { readonly get; private set; }

    public void Add(Action<SceneObject>? handler, SceneObject sceneObject)
    {
        if (HasStarted)
            handler?.Invoke(sceneObject);
        else if (handler != null)
            (_waiting ??= []).Add(handler);
    }

    public void Begin() => HasStarted = true;

    /// <summary>Calls the waiting handlers in the order in which they were added, even if some of them throw.</summary>
    /// <param name="sceneObject">The argument for the handlers.</param>
    /// <param name="keep">Whether to keep the handlers, and call them again if the start repeats.</param>
    public readonly void Run(SceneObject sceneObject, bool keep = false)
    {
        for (var i = 0; i < _waiting?.Count; i++)
            Guard.Run(_waiting[i], sceneObject);

        if (!keep)
            _waiting?.Clear();
    }
}
