namespace Engine.Ui;

/// <summary>The behaviour of a scroll view at the ends of its content.</summary>
public enum ScrollMovement
{
    Unrestricted,
    Elastic,
    Clamped,
}
