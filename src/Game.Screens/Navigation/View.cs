using Engine.Ui;
using Game.Platform.Tweens;

namespace Game.Screens.Navigation;

/// <summary>The looks of a screen: the root component of its template.</summary>
[Widget(IsWhole = true)]
public abstract partial class View : UiBehaviour
{
    /// <summary>Whether the screen appears with an animation.</summary>
    [Field] public bool IsAnimated { get; private set; }

    /// <summary>Whether the screen covers everything beneath it, so that it crossfades with the screen before.</summary>
    [Field] public bool FillsScreen { get; private set; }

    [Field] private float _enterAnimDurationSecs;
    [Field] private List<MotionView?> _motionViews = [];

    private readonly List<InputBlock> _blocks = [];

    /// <summary>The screen that the view belongs to.</summary>
    public IViewController? Controller { get; internal set; }

    /// <summary>The view beneath this one.</summary>
    public abstract View? Parent { get; }

    public abstract void AddAsSubview(View? parentView);

    /// <summary>The camera depth, which decides which view lies above which.</summary>
    public abstract float GetDepth();

    /// <summary>Starts the entry animations, and returns how many seconds they take.</summary>
    public float DoEnterAnimation()
    {
        foreach (var motion in _motionViews)
        {
            if (motion.Exists())
                motion.PlayEnterAnimation(0);
        }

        return _enterAnimDurationSecs;
    }

    /// <summary>Plays the exit animations in the reverse order of entry, and returns how many seconds they take.</summary>
    public float DoExitAnimation()
    {
        var greatestDelay = _motionViews.Select(static motion => motion.Exists() ? motion.Delay : 0).DefaultIfEmpty().Max();
        foreach (var motion in _motionViews)
        {
            if (motion.Exists())
                motion.PlayExitAnimation(greatestDelay);
        }

        return _enterAnimDurationSecs;
    }

    /// <summary>Keeps the block for some seconds, and then runs the action. If the view is destroyed before, only the block ends.</summary>
    internal void Wait(float seconds, InputBlock block, Action then)
    {
        if (!IsActiveAndEnabled)
        {
            block.Dispose();
            then();
            return;
        }

        _blocks.Add(block);
        StartRoutine(WaitFor(seconds, block, then));
    }

    protected override void OnDisable()
    {
        foreach (var block in _blocks)
            block.Dispose();

        _blocks.Clear();
    }

    /// <summary>Tells the controller. A scene that is unloaded destroys its views without asking them.</summary>
    protected override void OnDestroy() => (Controller as ViewController)?.TellGone();

    private IEnumerator<Wait> WaitFor(float seconds, InputBlock block, Action then)
    {
        yield return Engine.Wait.Seconds(seconds);
        _blocks.Remove(block);
        block.Dispose();
        then();
    }
}

/// <summary>A view that is drawn by the canvas of its parent.</summary>
public partial class RegularView : View
{
    private View? _parentView;

    public override View? Parent => _parentView;

    public override void AddAsSubview(View? parentView)
    {
        _parentView = parentView;
        SceneObject.SetParent(parentView.Exists() ? parentView.SceneObject : null, keepWorldPose: false);
    }

    public override float GetDepth() =>
        _parentView.Exists() ? _parentView.GetDepth() : throw new InvalidOperationException("RegularView cannot be a root view in the hierarchy.");
}
