/*
 * Lets content react to engine callbacks without code, by passing each one on to a configurable
 * event. The two classes are independent: one covers the life cycle of an object, the other the
 * pointer. Neither keeps state or filters calls.
 */
using Engine.Ui;

namespace Game.Platform.Tweens;

/// <summary>Raises events for content when an object awakes, starts, is enabled and is disabled.</summary>
public sealed partial class UITween_EventHandler : Behaviour
{
    /// <summary>
    /// These events are private, so other classes can't reach them directly, unlike those of
    /// UITween_PointerHandler.
    /// </summary>
    [Field] private ObjectEvent _onStart = new();
    [Field] private ObjectEvent _onAwake = new();
    [Field] private ObjectEvent _onEnable = new();
    [Field] private ObjectEvent _onDisable = new();

    protected override void Awake() => _onAwake.Invoke();
    protected override void OnEnable() => _onEnable.Invoke();
    protected override void Start() => _onStart.Invoke();
    protected override void OnDisable() => _onDisable.Invoke();
}

/// <summary>Raises events for content when the pointer acts on an element.</summary>
public sealed partial class UITween_PointerHandler : UiBehaviour, IPointerClickHandler, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler
{
    /// <summary>
    /// Each event starts as an empty instance, so raising it works when code creates the component.
    /// </summary>
    [Field] public ObjectEvent OnClick { get; private set; } = new();
    [Field] public ObjectEvent OnMouseEnter { get; private set; } = new();
    [Field] public ObjectEvent OnMouseExit { get; private set; } = new();
    [Field] public ObjectEvent OnMouseDown { get; private set; } = new();
    [Field] public ObjectEvent OnMouseUp { get; private set; } = new();

    /// <summary>
    /// The PointerEvent is not passed on, so listeners don't get its details from here.
    /// </summary>
    public void OnPointerClick(PointerEvent pointer) => OnClick.Invoke();
    public void OnPointerEnter(PointerEvent pointer) => OnMouseEnter.Invoke();
    public void OnPointerExit(PointerEvent pointer) => OnMouseExit.Invoke();
    public void OnPointerDown(PointerEvent pointer) => OnMouseDown.Invoke();
    public void OnPointerUp(PointerEvent pointer) => OnMouseUp.Invoke();
}
