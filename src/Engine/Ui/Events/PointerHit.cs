using System.Numerics;

namespace Engine.Ui;

/// <summary>A canvas element at a point of the screen.</summary>
public readonly record struct PointerHit(SceneObject? SceneObject, Canvas? Canvas, Vector3 WorldPosition)
{
    public int Layer => SceneObject.Exists() ? SceneObject.Layer : 0;
    public string Tag => SceneObject.Exists() ? SceneObject.Tag : "";
}
