namespace Engine;

public abstract partial class Behaviour
{
    internal RoutineState? FirstRoutine { get; set; }

    /// <summary>Runs a method in steps: at once up to its first wait, then on as its waits end.</summary>
    /// <remarks>It goes on while the component is disabled, and ends for good when the object is deactivated or destroyed.</remarks>
    public Routine StartRoutine(IEnumerable<Wait> steps) => StartRoutine(steps.GetEnumerator());

    public Routine StartRoutine(IEnumerator<Wait> steps)
    {
        if (this.Exists() && !SceneObject.IsTemplate && SceneObject.ActiveInHierarchy)
            return Routines.Start(this, steps);

        Log.Error($"{GetType().Name} cannot start a routine: its object {(this.Exists() ? Name : "is destroyed or")} is not active.");
        return default;
    }

    /// <summary>Calls something once, some scaled seconds later, as a routine would. It costs no memory if the delegate is kept.</summary>
    public Routine CallLater(float seconds, Action call) => StartRoutine(Routines.Delay(seconds, call));

    /// <summary>Ends a routine, if it still runs.</summary>
    public void StopRoutine(Routine routine) => routine.Stop();

    /// <summary>Ends every routine that this component started.</summary>
    public void StopAllRoutines()
    {
        while (FirstRoutine != null)
            FirstRoutine.Stop();
    }

    private protected override void OnInactive() => StopAllRoutines();
}
