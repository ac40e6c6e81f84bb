namespace Engine.Ui;

/// <summary>Which size a fitter gives its element.</summary>
public enum FitMode
{
    Unconstrained,
    MinSize,
    PreferredSize,
}
