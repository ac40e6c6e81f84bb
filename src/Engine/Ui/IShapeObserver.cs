namespace Engine.Ui;

/// <summary>A component that hears when the size or pivot of its rectangle changed.</summary>
public interface IShapeObserver
{
    void OnShapeChanged();
}
