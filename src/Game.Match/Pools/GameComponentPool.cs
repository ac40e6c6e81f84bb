/*
 * Wraps SceneObjectPool so that callers get and give back a component instead of its scene object;
 * the template must carry a T, because the lookups rely on finding one.
 */
using System.Numerics;

namespace Game.Match.Pools;

/// <summary>A pool of scene objects that returns one of their components.</summary>
public sealed class GameComponentPool<T>(SceneObject template, int initialCapacity, Action<T>? setupCallback = null, SceneObject? poolRoot = null)
    : SceneObjectPool(
        template, typeof(T).FullName!, initialCapacity,
        setupCallback == null ? null : (_, created) => setupCallback(created.GetComponent<T>()!), poolRoot)
    where T : Component
{
    public new T GetNextAvailable(Vector3? position = null) => base.GetNextAvailable(position).GetComponent<T>()!;

    public void Return(T? component)
    {
        // A component that is null or no longer exists is ignored.
        if (component.Exists())
            Return(component.SceneObject);
    }
}
