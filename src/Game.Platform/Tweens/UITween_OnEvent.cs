namespace Game.Platform.Tweens;

/// <summary>Plays an animation when its element awakes, is enabled or starts.</summary>
public sealed partial class UITween_OnEvent : Behaviour
{
    [Field] private UITween_Action _onEnable = new();
    [Field] private UITween_Action _onAwake = new();
    [Field] private UITween_Action _onStart = new();

    public UITween_ActionExecution Execution { get; private set; } = null!;

    protected override void Awake()
    {
        Execution = new UITween_ActionExecution(SceneObject);
        Play(_onAwake);
    }

    protected override void OnEnable() => Play(_onEnable);

    protected override void Start() => Play(_onStart);

    protected override void LateUpdate()
    {
        Execution.UpdateAction(_onEnable);
        Execution.UpdateAction(_onAwake);
        Execution.UpdateAction(_onStart);
    }

    /// <summary>Plays with the position as seed, so that elements at different places make different random choices.</summary>
    private void Play(UITween_Action action)
    {
        if (!action.Effect.Exists())
            return;

        action.Play((int)Transform.Position.Length());

        // An element that a binding has shown is drawn before the next update.
        Execution.SetFirstFrame(action);
    }
}
