namespace Engine.Ui;

/// <summary>A component of a list's elements that moves when the list first fills.</summary>
public interface IEntering
{
    /// <param name="index">The element's place among those that come with it.</param>
    void Enter(int index);
}
