namespace Engine.Animation;

/// <summary>Runs all animated components of a runtime once a frame.</summary>
internal sealed class AnimationSystem : IRuntimeService
{
    private readonly List<AnimatedComponent?>[] _stages = [[], [], []];
    private Runtime _runtime = null!;

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        runtime.Loop.On(FramePhase.Animation, Run);
    }

    public void Add(AnimatedComponent component, AnimationStage stage) => _stages[(int)stage].Add(component);

    /// <summary>Removes a component and leaves its place empty, because the list may be in use during a frame.</summary>
    public void Remove(AnimatedComponent component, AnimationStage stage)
    {
        var components = _stages[(int)stage];
        var place = components.IndexOf(component);
        if (place >= 0)
            components[place] = null;
    }

    private void Run()
    {
        var seconds = _runtime.Time.Delta;
        foreach (var components in _stages)
        {
            components.RemoveAll(static component => !component.Exists());
            for (var i = 0; i < components.Count; i++)
            {
                try
                {
                    if (components[i].Exists())
                        components[i]!.RunFrame(seconds);
                }
                catch (Exception exception)
                {
                    Log.Exception(exception);
                }
            }
        }
    }
}
