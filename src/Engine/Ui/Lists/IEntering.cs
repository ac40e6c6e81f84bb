namespace Engine.Ui;

/// <summary>A component of a list's elements that is animated when the list is first filled.</summary>
public interface IEntering
{
    /// <param name="index">The element's index among those that appear together.</param>
    void Enter(int index);
}
