/*
 * Drives an element from a timeline, so its pose follows from the clip's time instead of from
 * frame updates. Clips pose the element in Process, while the track's Mix sets whether it is
 * active and returns it to rest when no clip has weight. Clips normally share the execution kept
 * by the element's UITween_ActionClipObject. A clip whose action has NewRestTransform uses its
 * own, with the pose at its first processed frame as rest.
 */
using Engine.Animation;

namespace Game.Platform.Tweens;

/// <summary>Plays the animations of its clips on one element, which rests between them.</summary>
public sealed partial class UITween_ActionTrack : TimelineTrack
{
    public override bool Accepts(TimelineClip clip) => clip is UITween_ActionClip;

    protected override void Mix(TimelineDirector director, EngineObject? target)
    {
        var element = UITween_ActionClipObject.Of(target);
        if (!element.Exists())
            return;

        var isShown = false;
        foreach (var clip in Clips)
        {
            if (clip is not UITween_ActionClip { Weight: > 0 } shown)
                continue;

            isShown = true;
            // If several clips have weight, the last one in Clips decides whether the element is
            // active.
            element.SceneObject.SetActive(!shown.DeactiveClip);
        }

        if (isShown)
            return;

        // No clip has set up the element yet, so its present pose becomes the rest.
        if (element.Execution == null)
            element.Setup();

        element.Execution!.ResetToRest();
    }
}

/// <summary>An animation on a timeline. The clip's duration determines how many passes a looping animation makes.</summary>
public sealed partial class UITween_ActionClip : TimelineClip
{
    private UITween_ActionExecution? _own;
    /// <summary>
    /// Set once the clip has found its element. OnStop needs it, as it gets no target.
    /// </summary>
    private UITween_ActionClipObject? _element;

    /// <summary>Whether the element is hidden during the clip.</summary>
    [Field] public bool DeactiveClip { get; set; }

    /// <summary>Whether the clip shows the last frame of the animation throughout.</summary>
    [Field] public bool LastFrameClip { get; set; }

    [Field] public UITween_Action Action { get; set; } = new();

    /// <summary>The name of the target position in the director.</summary>
    [Field] public string MoveTo { get; set; } = "";

    protected override void OnStart(TimelineDirector director) => Action.TargetTransform = director.Resolve<Transform>(MoveTo);

    protected override void Process(TimelineDirector director, EngineObject? target)
    {
        var element = UITween_ActionClipObject.Of(target);
        if (!element.Exists())
            return;

        if (Action.NewRestTransform)
        {
            if (_own == null)
            {
                FindTarget(director);
                _element = element;
                _own = new UITween_ActionExecution(element.SceneObject);
            }

            // Action.Duration is passed as the number of passes: 3 in a clip of 6 seconds makes a
            // looping action take 2 seconds per pass.
            _own.UpdateActionClip(Action, LocalTime, Duration, Action.Duration);
            return;
        }

        if (!_element.Exists())
            Begin(director, element);

        // Time 1 of duration 1 puts an action that doesn't loop at 1, its end, whatever the clip's
        // time.
        if (LastFrameClip)
            element.Execution!.UpdateActionClip(Action, 1, 1, Action.Duration);
        else
            element.Execution!.UpdateActionClip(Action, LocalTime, Duration, Action.Duration);
    }

    protected override void OnStop(TimelineDirector director)
    {
        if (!_element.Exists())
            return;

        // The pose is restored before Started is cleared, because the next Begin may call Setup,
        // which takes the present pose as the rest. Execution is null if only clips with their own
        // execution have run.
        _element.Execution?.ResetToRest();
        _element.Started = false;
    }

    private void Begin(TimelineDirector director, UITween_ActionClipObject element)
    {
        _element = element;
        // When Started is set, another clip may already have moved the element, so its shared rest
        // pose is kept.
        if (element.Execution == null || (Action.Effect.Exists() && !element.Started))
        {
            FindTarget(director);
            element.Setup();
        }
    }

    private void FindTarget(TimelineDirector director)
    {
        // The pattern also fails for a null effect, so the target is looked up only for effects
        // that move towards one.
        if (Action.Effect is { MoveTowards: true })
            Action.TargetTransform = director.Resolve<Transform>(MoveTo);
    }
}

/// <summary>Marks the element of an animation track. All its clips share one rest pose.</summary>
public sealed partial class UITween_ActionClipObject : Behaviour
{
    public UITween_ActionExecution? Execution { get; private set; }
    public bool Started { get; set; }

    public void Setup() => (Execution, Started) = (new UITween_ActionExecution(SceneObject), true);

    /// <summary>
    /// The bound target may be the object itself or one of its components. Anything else, null
    /// included, gives null.
    /// </summary>
    internal static UITween_ActionClipObject? Of(EngineObject? target) => target switch
    {
        SceneObject sceneObject => sceneObject.GetComponent<UITween_ActionClipObject>(),
        Component component => component.GetComponent<UITween_ActionClipObject>(),
        _ => null,
    };
}
