namespace Engine.Ui;

/// <summary>The empty room inside the four edges of a rectangle.</summary>
public readonly record struct Padding(float Left, float Right, float Top, float Bottom)
{
    public Padding(float all) : this(all, all, all, all)
    {
    }

    public float Sum(Axis axis) => axis == Axis.Horizontal ? Left + Right : Top + Bottom;

    /// <summary>The room before the first element: at the left or at the top.</summary>
    public float Start(Axis axis) => axis == Axis.Horizontal ? Left : Top;
}
