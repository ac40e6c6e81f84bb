namespace Game.Platform.Objects;

/// <summary>Lists its object in the tag registry while it is enabled.</summary>
[Reusable]
public sealed partial class SceneObjectContainerElement : Component
{
    protected override void OnEnable() => SceneObjectContainer.Add(SceneObject);

    protected override void OnDisable() => SceneObjectContainer.Remove(SceneObject);
}
