namespace Engine.Ui;

/// <summary>A component that is notified when the size or pivot of its rectangle changes.</summary>
public interface IShapeObserver
{
    void OnShapeChanged();
}
