namespace Game.Match.Simulation;

/// <summary>Handlers that wait for something to start; those that come later run at once.</summary>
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

    /// <summary>Runs what waited, in the order in which it came.</summary>
    /// <param name="sceneObject">What the handlers are told.</param>
    /// <param name="keep">Run the same handlers again should the start repeat.</param>
    public readonly void Run(SceneObject sceneObject, bool keep = false)
    {
        for (var i = 0; i < _waiting?.Count; i++)
            _waiting[i](sceneObject);

        if (!keep)
            _waiting?.Clear();
    }
}
