namespace Game.Platform.Objects;

/// <summary>Registers its object in <see cref="SceneObjectContainer"/> while it is enabled.</summary>
[Reusable]
public sealed partial class SceneObjectContainerElement : Component
{
    protected override void OnEnable() => SceneObjectContainer.Add(SceneObject);

    protected override void OnDisable() => SceneObjectContainer.Remove(SceneObject);
}
