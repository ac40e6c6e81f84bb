/*
 * Gives each of four pointer events its own action, all relative to the rest pose taken in Awake.
 * The handlers only start an action; LateUpdate advances and shows it.
 */
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>Plays animations when the pointer enters, presses, releases and leaves.</summary>
public sealed partial class UITween_Button : UiBehaviour, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler
{
    [Field] public UITween_Action PointerDown { get; private set; } = new();
    [Field] public UITween_Action PointerUp { get; private set; } = new();
    [Field] public UITween_Action PointerEnter { get; private set; } = new();
    [Field] public UITween_Action PointerExit { get; private set; } = new();

    public UITween_ActionExecution Execution { get; private set; } = null!;

    public void OnPointerDown(PointerEvent pointer) => PointerDown.Play();
    public void OnPointerUp(PointerEvent pointer) => PointerUp.Play();
    public void OnPointerEnter(PointerEvent pointer) => PointerEnter.Play();
    public void OnPointerExit(PointerEvent pointer) => PointerExit.Play();

    protected override void Awake() => Execution = new UITween_ActionExecution(SceneObject);

    protected override void LateUpdate()
    {
        // Starting one action doesn't stop the others here. When two play at once and change the
        // same property, the later call shows, so PointerExit overrides PointerEnter.
        Execution.UpdateAction(PointerDown);
        Execution.UpdateAction(PointerUp);
        Execution.UpdateAction(PointerEnter);
        Execution.UpdateAction(PointerExit);
    }
}
