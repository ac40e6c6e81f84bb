namespace Engine.Rendering;

/// <summary>A component that is told when a renderer on its object enters or leaves every camera's view.</summary>
public interface IVisibilityObserver
{
    void OnBecameVisible();
    void OnBecameInvisible();
}
