namespace Engine.Ui;

/// <summary>Which side follows from the other one, or how the whole fits its parent.</summary>
public enum AspectMode
{
    None,
    WidthControlsHeight,
    HeightControlsWidth,
    FitInParent,
    EnvelopeParent,
}
