using Engine.Ui;
using Game.Platform.Tweens;

namespace Game.Screens.Navigation;

/// <summary>What a screen looks like: the topmost component of its template.</summary>
[Widget(IsWhole = true)]
public abstract partial class View : UiBehaviour
{
    /// <summary>The screen takes time to appear.</summary>
    [Field] public bool IsAnimated { get; private set; }

    /// <summary>Nothing of what lies beneath can be seen, so that the screen fades in the place of that.</summary>
    [Field] public bool FillsScreen { get; private set; }

    [Field] private float _enterAnimDurationSecs;
    [Field] private List<MotionView?> _motionViews = [];

    private readonly List<InputBlock> _blocks = [];

    /// <summary>The screen that the view belongs to.</summary>
    public IViewController? Controller { get; internal set; }

    /// <summary>The view that this one lies upon.</summary>
    public abstract View? Parent { get; }

    public abstract void AddAsSubview(View? parentView);

    /// <summary>What decides which view lies above which.</summary>
    public abstract float GetDepth();

    /// <summary>Starts everything that moves as the view appears, and tells how many seconds that takes.</summary>
    public float DoEnterAnimation()
    {
        foreach (var motion in _motionViews)
        {
            if (motion.Exists())
                motion.PlayEnterAnimation(0);
        }

        return _enterAnimDurationSecs;
    }

    /// <summary>Lets everything that moved in leave again, what came first last, and tells how many seconds that takes.</summary>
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

    /// <summary>Lets players touch nothing for a while, and then does something. If the view goes before, only the block ends.</summary>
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

    /// <summary>A scene can take its screens along without asking them.</summary>
    protected override void OnDestroy() => (Controller as ViewController)?.TellGone();

    private IEnumerator<Wait> WaitFor(float seconds, InputBlock block, Action then)
    {
        yield return Engine.Wait.Seconds(seconds);
        _blocks.Remove(block);
        block.Dispose();
        then();
    }
}

/// <summary>A view that the canvas of its parent draws.</summary>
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
