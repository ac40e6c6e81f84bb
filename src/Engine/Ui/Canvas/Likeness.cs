namespace Engine.Ui;

/// <summary>Draws another element a second time at its present place, and forwards pointer events to it.</summary>
/// <remarks>
/// With it, an element can be shown above another screen without being moved. The groups and masks around the original do not apply.
/// </remarks>
public sealed partial class Likeness : UiBehaviour
{
    [Field] public RectTransform? Source { get; set; }

    protected override void OnEnable() => RectTransform.TellCanvas();
    protected override void OnDisable() => RectTransform.TellCanvas();
}
