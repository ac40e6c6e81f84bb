/*
 * Holds an on/off state, shows it with marks and a knob, and keeps it in step with an optional
 * group. Clicks, IsOn and SetQuietly all go through Set, which does nothing if the state is
 * unchanged. The group knows a toggle only from OnEnable to OnDisable, so it does not switch off
 * disabled ones.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>A switch with two states; in a group, turning one on turns the others off.</summary>
[Widget(Value = "isOn")]
public sealed partial class Toggle : Selectable, IPointerClickHandler, IEditor
{
    [Field] private bool _isOn;
    [Field] private ToggleGroup? _group;
    [Field] private SceneObject? _onMark;
    [Field] private SceneObject? _offMark;
    [Field] private RectTransform? _knob;
    [Field] public ObjectEvent<bool> OnValueChanged { get; private set; } = new();

    public bool IsOn
    {
        get => _isOn;
        set => Set(value, tell: true);
    }

    void IEditor.WhenEdited(Action<object?> edited) => OnValueChanged.Add(value => edited(value));

    public ToggleGroup? Group => _group.Exists() ? _group : null;

    /// <summary>Changes the state without raising events.</summary>
    public void SetQuietly(bool isOn) => Set(isOn, tell: false);

    public void OnPointerClick(PointerEvent pointer)
    {
        if (IsInteractable && !(_isOn && Group is { AllowSwitchOff: false }))
            IsOn = !_isOn;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // An assigned group wins over one found among the parents.
        if (!_group.Exists())
            _group = GetComponentInParent<ToggleGroup>();

        if (Group.Exists())
            Group.Add(this);

        Show();
    }

    protected override void OnDisable()
    {
        if (Group.Exists())
            Group.Remove(this);

        base.OnDisable();
    }

    private void Set(bool value, bool tell)
    {
        if (_isOn == value)
            return;

        _isOn = value;
        Show();
        // The others are switched off, and raise their events, before this toggle raises its own.
        if (value && Group.Exists())
            Group.SwitchOffOthers(this, tell);

        if (tell)
            OnValueChanged.Invoke(value);
    }

    private void Show()
    {
        if (_onMark.Exists())
            _onMark.SetActive(_isOn);
        if (_offMark.Exists())
            _offMark.SetActive(!_isOn);
        if (!_knob.Exists())
            return;

        var side = new Vector2(_isOn ? 1 : 0, 0.5f);
        // The offset is mirrored together with the anchor: at a distance of 30, X is -30 from the
        // right edge when on and 30 from the left edge when off. Taking the absolute value lets
        // this run repeatedly without flipping the knob to the wrong side.
        var distance = MathF.Abs(_knob.AnchoredPosition.X);
        _knob.AnchorMin = _knob.AnchorMax = side;
        _knob.AnchoredPosition = new Vector2(_isOn ? -distance : distance, _knob.AnchoredPosition.Y);
        if (_knob.GetComponent<Bounce>() is { } bounce && bounce.IsActiveAndEnabled)
            bounce.Kick();
    }
}
