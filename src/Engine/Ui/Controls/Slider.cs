/*
 * Turns pointer positions into a number and shows it through a knob and a bar. A press or drag
 * goes through Follow to NormalizedValue and Value, which end in Set; it rounds, limits and stores
 * the number, redraws and, if asked, raises the event. Show reads the stored value, so it must run
 * after the assignment.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Selects a number by dragging a knob, or displays one as a bar.</summary>
[Widget(Value = "value")]
public sealed partial class Slider : Selectable, IDragHandler, IPossibleDragHandler, IEditor
{
    [Field] public partial float MinValue { get; set; }
    [Field] public partial float MaxValue { get; set; } = 1;
    [Field] private float _value;
    [Field] private bool _wholeNumbers;
    [Field] private Axis _direction;
    [Field] private RectTransform? _fill;
    [Field] private RectTransform? _handle;
    [Field] public ObjectEvent<float> OnValueChanged { get; private set; } = new();

    public float Value
    {
        get => _value;
        set => Set(value, tell: true);
    }

    /// <summary>The value's position between the limits, from 0 to 1.</summary>
    public float NormalizedValue
    {
        // An empty or reversed range gives 0 instead of a division by zero.
        get => MaxValue > MinValue ? (_value - MinValue) / (MaxValue - MinValue) : 0;
        set => Value = MinValue + (MaxValue - MinValue) * value;
    }

    void IEditor.WhenEdited(Action<object?> edited) => OnValueChanged.Add(value => edited(value));

    /// <summary>Changes the value without raising events.</summary>
    public void SetQuietly(float value) => Set(value, tell: false);

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Follow(pointer);
    }

    /// <summary>
    /// Without the threshold, dragging begins with the first movement after the press.
    /// </summary>
    public void OnPossibleDrag(PointerEvent pointer) => pointer.UsesDragThreshold = false;

    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    protected override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    private void OnFieldChanged() => Set(_value, tell: true);

    private void Follow(PointerEvent pointer)
    {
        if (!IsInteractable || !CanvasPoints.TryFindLocal(RectTransform, pointer.Position, out var point))
            return;

        var rect = RectTransform.Rect;
        // Half the handle is left out at both ends, so that its middle can follow the pointer: in
        // a rect 200 wide with a handle of 20, a point 100 from the lower edge gives (100 - 10) /
        // 180 = 0.5.
        var margin = _handle.Exists() ? _handle.Size[(int)_direction] / 2 : 0;
        var length = rect.Size[(int)_direction] - margin * 2;
        if (length > 0)
            NormalizedValue = Math.Clamp((point[(int)_direction] - rect.Min[(int)_direction] - margin) / length, 0, 1);
    }

    private void Set(float value, bool tell)
    {
        // Math.Clamp throws if the minimum exceeds the maximum, so a reversed range collapses to
        // MinValue. Rounding takes halves to the even number: 2.5 becomes 2.
        value = Math.Clamp(_wholeNumbers ? MathF.Round(value) : value, MinValue, MathF.Max(MinValue, MaxValue));
        if (_value == value)
            return;

        _value = value;
        Show();
        if (tell)
            OnValueChanged.Invoke(value);
    }

    private void Show()
    {
        var part = NormalizedValue;
        if (_handle.Exists())
        {
            var (min, max) = (_handle.AnchorMin, _handle.AnchorMax);
            // Both anchors meet at one point of the axis, so the handle moves without being
            // stretched along it.
            min[(int)_direction] = max[(int)_direction] = part;
            (_handle.AnchorMin, _handle.AnchorMax) = (min, max);
        }

        if (!_fill.Exists())
            return;

        if (_fill.GetComponent<Image>() is { Kind: ImageKind.Filled } image)
        {
            image.FillAmount = part;
            return;
        }

        var end = _fill.AnchorMax;
        end[(int)_direction] = part;
        _fill.AnchorMax = end;
    }
}
