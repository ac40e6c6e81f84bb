namespace Engine.Ui;

/// <summary>One of the two directions of a canvas; the number is the index into a vector.</summary>
public enum Axis
{
    Horizontal,
    Vertical,
}
