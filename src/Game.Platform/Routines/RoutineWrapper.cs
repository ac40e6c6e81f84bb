namespace Game.Platform.Routines;

/// <summary>Lets plain objects run routines on a separate component.</summary>
public sealed class RoutineWrapper(RoutineExposer routineExposer)
{
    /// <summary>Creates a scene object with this name for the routines.</summary>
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

    /// <summary>Calls an action after a delay in seconds of game time; without a delay, in the next frame.</summary>
    public void DispatchAsync(Action? action, float afterSeconds) => StartRoutine(Dispatch(action, afterSeconds));

    private static IEnumerable<Wait> Dispatch(Action? action, float afterSeconds)
    {
        yield return afterSeconds > 0 ? Wait.Seconds(afterSeconds) : Wait.NextFrame;
        action?.Invoke();
    }
}
