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
