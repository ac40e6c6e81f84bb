using Engine.Particles;
using Engine.Ui;

namespace Game.Platform.Tweens;

public enum MotionType
{
    None = 0,
    Alpha = 1,
    Swipe = 2,
    Popup = 10001,
    PopupOverlay = 10002,
}

public enum SwipePosition
{
    Top,
    Bottom,
    Right,
    Left,
    Other,
}

/// <summary>Animates an element when its screen appears and disappears, or when its list is filled.</summary>
public sealed partial class MotionView : UiBehaviour, IEntering
{
    private UITween_ActionExecution? _execution;

    [Field] public MotionType Type { get; set; }

    /// <summary>Delay in seconds after the screen's start; in a list, after the previous element.</summary>
    [Field] public float Delay { get; set; }

    [Field] public UITween_Action Animation { get; set; } = new();
    [Field] public bool UseCustomSwipeCurve { get; set; }
    [Field] public MinMaxCurve CustomSwipeCurve { get; set; }
    [Field] public SwipePosition Position { get; set; }

    public bool IsAnimating => Animation.IsPlaying;

    public UITween_ActionExecution Execution => _execution ??= new UITween_ActionExecution(SceneObject);

    public void PlayEnterAnimation(float alpha) => Play(isExit: false, Delay, alpha);

    /// <summary>Plays the exit in reverse order: the element that entered first leaves last.</summary>
    /// <param name="greatestDelay">The longest delay among the elements of the screen, in seconds.</param>
    public void PlayExitAnimation(float greatestDelay) => Play(isExit: true, greatestDelay - Delay, alpha: 1);

    public void Enter(int index) => Play(isExit: false, Delay * (index + 1), alpha: 0);

    protected override void Start() => _ = Execution;

    protected override void LateUpdate() => Execution.UpdateAction(Animation);

    private void Play(bool isExit, float delay, float alpha)
    {
        if (!this.Exists() || Animation.IsPlaying)
            return;

        var group = GetComponent<CanvasGroup>();
        if (!group.Exists())
            group = AddComponent<CanvasGroup>();

        group.Alpha = alpha;
        (Animation.Revert, Animation.Delay) = (isExit, delay);
        if (!Animation.Effect.Exists())
            return;

        if (UseCustomSwipeCurve && Type == MotionType.Swipe)
            Animation.Effect = Animation.Effect.WithSwipeCurve(CustomSwipeCurve);

        Animation.Play((int)Transform.Position.Length());
    }
}
