namespace Engine.Ui;

/// <summary>One of the two directions of a canvas; the number is the index into a vector.</summary>
public enum Axis
{
    Horizontal,
    Vertical,
}

/// <summary>Which side follows from the other one, or how the whole fits its parent.</summary>
public enum AspectMode
{
    None,
    WidthControlsHeight,
    HeightControlsWidth,
    FitInParent,
    EnvelopeParent,
}

/// <summary>Which size a fitter gives its element.</summary>
public enum FitMode
{
    Unconstrained,
    MinSize,
    PreferredSize,
}

/// <summary>What a grid keeps fixed.</summary>
public enum GridConstraint
{
    Flexible,
    FixedColumns,
    FixedRows,
}
