namespace Engine.Ui;

/// <summary>A component that tells layout groups how much room its element wants.</summary>
public interface ILayoutElement
{
    /// <summary>Where several components of one element speak, the highest wins, number by number.</summary>
    int LayoutPriority => 0;

    /// <summary>Runs before <see cref="GetLayoutSize"/>, after the same call on everything below.</summary>
    void CalculateLayout(Axis axis)
    {
    }

    LayoutSize GetLayoutSize(Axis axis);
}

/// <summary>A component that places rectangles: those of its children, or with <see cref="IsForItself"/> its own.</summary>
public interface ILayoutController
{
    bool IsForItself => false;

    void ApplyLayout(Axis axis);
}

/// <summary>The room that an element wants along one axis; a negative number says nothing.</summary>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible)
{
    public static LayoutSize None => new(-1, -1, -1);
}
