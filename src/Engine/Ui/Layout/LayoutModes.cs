namespace Engine.Ui;

/// <summary>A direction of the canvas; the number is the index into a vector.</summary>
public enum Axis
{
    Horizontal,
    Vertical,
}

/// <summary>Which side is computed from the other one, or how the element fits its parent.</summary>
public enum AspectMode
{
    None,
    WidthControlsHeight,
    HeightControlsWidth,
    FitInParent,
    EnvelopeParent,
}

/// <summary>The size that a fitter gives its element.</summary>
public enum FitMode
{
    Unconstrained,
    MinSize,
    PreferredSize,
}

/// <summary>The dimension of a grid that is fixed.</summary>
public enum GridConstraint
{
    Flexible,
    FixedColumns,
    FixedRows,
}
