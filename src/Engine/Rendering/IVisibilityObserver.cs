namespace Engine.Rendering;

/// <summary>A component that is notified when a renderer on its object enters the view of a camera, or leaves all views.</summary>
public interface IVisibilityObserver
{
    void OnBecameVisible();
    void OnBecameInvisible();
}
