namespace Engine.Ui;

/// <summary>Shows an element a second time, as it is at every moment and where it stands, and hands it what pointers do there.</summary>
/// <remarks>So an element of any screen can stand out above another one and stays where it belongs. Groups and masks around it do not count here.</remarks>
public sealed partial class Likeness : UiBehaviour
{
    [Field] public RectTransform? Source { get; set; }

    protected override void OnEnable() => RectTransform.TellCanvas();
    protected override void OnDisable() => RectTransform.TellCanvas();
}
