namespace Engine;

/// <summary>A component with frame callbacks. Only the callbacks that a class overrides are called.</summary>
[Reusable]
public abstract partial class Behaviour : Component
{
    [Dependency] private partial RoutineRunner Routines { get; }

    [Kept] private BehaviourTraits? _traits;

    internal BehaviourTraits Traits => _traits ??= BehaviourTraits.Of(GetType());

    internal bool HasStarted { get; set; }

    /// <summary>
    /// Runs once, before the first frame in which the component is active. An element of a screen that appears during a frame starts before its
    /// <see cref="LateUpdate"/> in the same frame.
    /// </summary>
    protected virtual void Start()
    {
    }

    protected virtual void Update()
    {
    }

    protected virtual void LateUpdate()
    {
    }

    /// <summary>Runs at every fixed step of the engine (1/60 s), which is not the match tick.</summary>
    protected virtual void FixedUpdate()
    {
    }

    protected virtual void OnApplicationPause(bool paused)
    {
    }

    protected virtual void OnApplicationFocus(bool focused)
    {
    }

    protected virtual void OnApplicationQuit()
    {
    }

    internal void InvokeStart() => Start();
    internal void InvokeUpdate() => Update();
    internal void InvokeLateUpdate() => LateUpdate();
    internal void InvokeFixedUpdate() => FixedUpdate();
    internal void InvokePause(bool paused) => OnApplicationPause(paused);
    internal void InvokeFocus(bool focused) => OnApplicationFocus(focused);
    internal void InvokeQuit() => OnApplicationQuit();

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        var lists = Runtime.Current.Behaviours;
        if (on)
            lists.Add(this);
        else
            lists.Remove(this);
    }
}
