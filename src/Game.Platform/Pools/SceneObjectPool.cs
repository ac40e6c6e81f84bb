/*
 * Pools scene objects themselves, so both conversions return their argument. Without a living
 * parent, a new scene object is created to hold the idle copies.
 */
using Game.Platform.Collections;

namespace Game.Platform.Pools;

/// <summary>Pools copies of a whole template.</summary>
public sealed class SceneObjectPool(SceneObject source, Transform? parent = null)
    : EngineObjectPool<SceneObject>(source, source, parent.Exists() ? parent : new SceneObject("SceneObjectPool").Transform)
{
    protected override SceneObject SceneObjectOf(SceneObject instance) => instance;

    protected override SceneObject PartOf(SceneObject copy) => copy;
}
