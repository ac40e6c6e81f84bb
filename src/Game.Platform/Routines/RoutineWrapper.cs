namespace Game.Platform.Routines;

/// <summary>Lets plain objects run routines, on a component that they do not own.</summary>
public sealed class RoutineWrapper(RoutineExposer routineExposer)
{
    /// <summary>Makes a scene object of that name for the routines.</summary>
    public RoutineWrapper(string name) : this(new SceneObject(name).AddComponent<RoutineExposer>())
    {
    }

    public Routine StartRoutine(IEnumerable<Wait> routine) => routineExposer.StartRoutine(routine);

    public Routine StartRoutine(IEnumerator<Wait> routine) => routineExposer.StartRoutine(routine);

    public void StopRoutine(Routine handle)
    {
        if (routineExposer.Exists())
            routineExposer.StopRoutine(handle);
    }

    /// <summary>Calls an action after scaled seconds, or in the next frame when there are none to wait.</summary>
    public void DispatchAsync(Action? action, float afterSeconds) => StartRoutine(Dispatch(action, afterSeconds));

    private static IEnumerable<Wait> Dispatch(Action? action, float afterSeconds)
    {
        yield return afterSeconds > 0 ? Wait.Seconds(afterSeconds) : Wait.NextFrame;
        action?.Invoke();
    }
}
