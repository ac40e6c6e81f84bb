namespace Engine;

public abstract partial class Behaviour
{
    internal RoutineState? FirstRoutine { get; set; }

    /// <summary>Starts a coroutine: it runs at once up to its first wait, and continues when each wait ends.</summary>
    /// <remarks>The coroutine continues while the component is disabled, and ends when the object is deactivated or destroyed.</remarks>
    public Routine StartRoutine(IEnumerable<Wait> steps) => StartRoutine(steps.GetEnumerator());

    public Routine StartRoutine(IEnumerator<Wait> steps)
    {
        if (this.Exists() && !SceneObject.IsTemplate && SceneObject.ActiveInHierarchy)
            return Routines.Start(this, steps);

        Log.Error($"{GetType().Name} cannot start a routine: its object {(this.Exists() ? Name : "is destroyed or")} is not active.");
        return default;
    }

    /// <summary>
    /// Calls an action once, after some scaled seconds, with the lifetime of a coroutine. It does not allocate if the caller caches the
    /// delegate.
    /// </summary>
    public Routine CallLater(float seconds, Action call) => StartRoutine(Routines.Delay(seconds, call));

    /// <summary>Ends a coroutine, if it still runs.</summary>
    public void StopRoutine(Routine routine) => routine.Stop();

    /// <summary>Ends every coroutine that this component started.</summary>
    public void StopAllRoutines()
    {
        while (FirstRoutine != null)
            FirstRoutine.Stop();
    }

    private protected override void OnInactive() => StopAllRoutines();
}
