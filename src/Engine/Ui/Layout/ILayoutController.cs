namespace Engine.Ui;

/// <summary>A component that places rectangles: those of its children, or with <see cref="IsForItself"/> its own.</summary>
public interface ILayoutController
{
    bool IsForItself => false;

    void ApplyLayout(Axis axis);
}
