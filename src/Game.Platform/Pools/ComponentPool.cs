using Game.Platform.Collections;

namespace Game.Platform.Pools;

/// <summary>Pools copies of a template, which are accessed by one of their components.</summary>
public sealed class ComponentPool<T>(T source, Transform? parent = null)
    : EngineObjectPool<T>(source, source.SceneObject, parent.Exists() ? parent : new SceneObject($"ComponentPool - {source.Name}").Transform)
    where T : Component
{
    protected override SceneObject SceneObjectOf(T instance) => instance.SceneObject;

    protected override T PartOf(SceneObject copy) => copy.GetComponent<T>()!;
}
