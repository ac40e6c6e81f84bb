/*
 * Keeps a chosen index into a list of texts and lets the player change it through buttons cloned
 * from one template item. A click toggles the list through SetOpen, which raises it above its
 * neighbours and fills a button for each option. A button's click runs through Choose to the Value
 * setter, which updates the caption before it raises the event. Losing the selection to something
 * outside the list, or being disabled, closes it without a choice.
 */
namespace Engine.Ui;

/// <summary>Selects one of several texts from a list that opens below the control.</summary>
[Widget(Value = "value")]
public sealed partial class Dropdown : Selectable, IPointerClickHandler, ISelectHandler, IDeselectHandler, IEditor
{
    [Dependency] private partial EventSystem Events { get; }

    /// <summary>The texts to choose from; call <see cref="RefreshShownValue"/> after changing them.</summary>
    [Field] public List<string> Options { get; private set; } = [];
    [Field] private int _value;
    [Field] private Text? _caption;
    [Field] private SceneObject? _list;
    [Field] private Button? _item;
    [Field] public ObjectEvent<int> OnValueChanged { get; private set; } = new();

    private readonly List<Button> _items = [];
    private RaisedPart? _raised;

    public int Value
    {
        get => _value;
        set
        {
            // The inner Max keeps the upper bound at 0 for an empty list, where Clamp would
            // otherwise throw. With three options, 7 becomes 2.
            value = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
            if (_value == value)
                return;

            _value = value;
            RefreshShownValue();
            OnValueChanged.Invoke(value);
        }
    }

    void IEditor.WhenEdited(Action<object?> edited) => OnValueChanged.Add(value => edited(value));

    public bool IsOpen => _list.Exists() && _list.ActiveSelf;

    public void RefreshShownValue()
    {
        if (_caption.Exists())
            _caption.Value = _value < Options.Count ? Options[_value] : "";
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (IsInteractable)
            SetOpen(!IsOpen);
    }

    public void OnSelect()
    {
    }

    /// <summary>A press outside of the list closes it.</summary>
    public void OnDeselect()
    {
        // Pressing an item takes the selection too; closing then would hide the button before its
        // click could choose.
        var pressed = Events.Selected;
        if (!IsOpen || (pressed.Exists() && pressed.Transform.IsChildOf(_list!.Transform)))
            return;

        Close();
    }

    /// <summary>Closes the list without a choice.</summary>
    [Handler]
    public void Close() => SetOpen(false);

    protected override void OnEnable()
    {
        base.OnEnable();
        RefreshShownValue();
    }

    protected override void OnDisable()
    {
        // Closing also puts the raised list back under this control; left on the canvas, it would
        // stay visible without it.
        Close();
        base.OnDisable();
    }

    /// <summary>
    /// A raised list is no longer a child of this control, so it has to be moved along.
    /// </summary>
    protected override void LateUpdate() => _raised?.Follow();

    private void SetOpen(bool open)
    {
        if (!_list.Exists() || !_item.Exists() || open == IsOpen)
            return;

        _list.SetActive(open);
        _raised ??= new RaisedPart(this, (RectTransform)_list.Transform);
        if (!open)
        {
            _raised.Lower();
            return;
        }

        _raised.Raise();

        _item.SceneObject.SetActive(false);
        // Running to the larger count also hides leftover buttons: with five buttons and three
        // options, indexes 3 and 4 are switched off.
        for (var i = 0; i < Math.Max(Options.Count, _items.Count); i++)
            ShowItem(i);
    }

    private void ShowItem(int index)
    {
        // Indexes arrive in ascending order, so at most one button is missing here. Its handler
        // captures this call's own index.
        if (index == _items.Count)
        {
            var made = _item!.SceneObject.Instantiate(_item.Transform.Parent!.SceneObject).GetComponent<Button>()!;
            made.OnClick.Add(() => Choose(index));
            _items.Add(made);
        }

        _items[index].SceneObject.SetActive(index < Options.Count);
        if (index < Options.Count && _items[index].GetComponentInChildren<Text>(includeInactive: true) is { } label)
            label.Value = Options[index];
    }

    private void Choose(int index)
    {
        Value = index;
        SetOpen(false);
    }
}
