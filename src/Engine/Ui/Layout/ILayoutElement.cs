namespace Engine.Ui;

/// <summary>A component that tells layout groups how much room its element needs.</summary>
public interface ILayoutElement
{
    /// <summary>If several components of an element give sizes, the highest priority counts, separately for each number.</summary>
    int LayoutPriority => 0;

    /// <summary>Runs before <see cref="GetLayoutSize"/>, after the same call on all elements below.</summary>
    void CalculateLayout(Axis axis)
    {
    }

    LayoutSize GetLayoutSize(Axis axis);
}

/// <summary>A component that places its children or, with <see cref="IsForItself"/>, its own element.</summary>
public interface ILayoutController
{
    bool IsForItself => false;

    void ApplyLayout(Axis axis);
}

/// <summary>The room that an element needs along one axis; a negative number means no preference.</summary>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible)
{
    public static LayoutSize None => new(-1, -1, -1);
}
