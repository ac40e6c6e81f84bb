namespace Engine;

/// <summary>The phases of one frame, in their order.</summary>
public enum FramePhase
{
    /// <summary>Actions from other threads, network messages, input.</summary>
    Messages,

    /// <summary>Runs once for every fixed step that is due; component callbacks come before physics.</summary>
    FixedStep,
    Update,
    Routines,
    Animation,
    Tweens,
    LateUpdate,
    Layout,
    Render,
    EndOfFrame,
    Destruction,
}

/// <summary>Runs a runtime's frame phase by phase; engine services register handlers for the phase they need.</summary>
public sealed class FrameLoop
{
    private static readonly string[] PhaseNames = Enum.GetNames<FramePhase>();

    private readonly Runtime _runtime;
    private readonly Handler[][] _handlers;
    private readonly Action _fixedStep;

    internal FrameLoop(Runtime runtime)
    {
        _runtime = runtime;
        Timer = new SegmentedFrameTimer(runtime.Options.RealClock);
        _handlers = [.. Enum.GetValues<FramePhase>().Select(static _ => Array.Empty<Handler>())];
        _fixedStep = RunFixedStep;
    }

    /// <summary>Measures how the frames' time is spent; main loops report their waiting to it.</summary>
    public SegmentedFrameTimer Timer { get; }

    /// <summary>Registers a handler for a phase of every frame. Lower orders run first; equal ones run in the order of registration.</summary>
    /// <remarks>A handler that is added while the phase runs is first called when the phase runs again.</remarks>
    public void On(FramePhase phase, Action action, int order = 0)
    {
        ref var handlers = ref _handlers[(int)phase];
        var before = handlers.Count(handler => handler.Order <= order);
        handlers = [.. handlers[..before], new Handler(action, order), .. handlers[before..]];
    }

    internal void Run(double seconds)
    {
        Timer.BeginFrame();
        _runtime.Profiler.Recording?.BeginFrame();
        _runtime.Time.Advance(seconds);
        RunPhase(FramePhase.Messages);
        _runtime.Time.RunFixedSteps(_fixedStep);
        for (var phase = FramePhase.Update; phase <= FramePhase.Destruction; phase++)
            RunPhase(phase);
    }

    private void RunFixedStep()
    {
        Timer.Enter(SegmentOf(FramePhase.FixedStep));
        using var measured = _runtime.Profiler.Measure("Step");
        _runtime.Behaviours.RunStarts();
        _runtime.Behaviours.RunFixedUpdates();
        RunPhase(FramePhase.FixedStep);
    }

    private void RunPhase(FramePhase phase)
    {
        Timer.Enter(SegmentOf(phase));
        var profiler = _runtime.Profiler;
        using var measured = profiler.Measure(PhaseNames[(int)phase]);
        foreach (var handler in _handlers[(int)phase])
        {
            using (profiler.Measure(handler.Action))
                Guard.Run(handler.Action);
        }
    }

    private static FrameSegment SegmentOf(FramePhase phase) => phase switch
    {
        FramePhase.Render => FrameSegment.Render,
        >= FramePhase.FixedStep and < FramePhase.Render => FrameSegment.Update,
        _ => FrameSegment.Other,
    };

    private readonly record struct Handler(Action Action, int Order);
}
