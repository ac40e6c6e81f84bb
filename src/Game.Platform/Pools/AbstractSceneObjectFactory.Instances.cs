/*
 * Hands out and takes back scene objects by key. Each call first looks for a pool registered under
 * the key and its type. Without one, a text key makes Instantiate copy the bundle's template of
 * that name, and Destroy really destroys the object. The shorter overloads fill in the key, by
 * default the type's short name, and end in the keyed ones. An object should go back under the key
 * it was taken with, or it misses its pool.
 */
using System.Numerics;
using Game.Platform.Collections;

namespace Game.Platform.Pools;

public abstract partial class AbstractSceneObjectFactory
{
    /// <summary>Returns an object from the pool. Without a pool, a text key names the template to copy; other keys return none.</summary>
    public SceneObject? Instantiate<TKey>(TKey key, Transform? parent = null, bool instantiateInWorldSpace = false) where TKey : notnull
    {
        // TryGetPool casts the pool it finds, so a key whose pool holds components throws here
        // instead of falling back to the template.
        if (TryGetPool<TKey, IEngineComponentPool<SceneObject>>(key, out var pool))
            return pool.Get(parent, instantiateInWorldSpace);

        // Template throws if the bundle lacks the name, so null results only from a key that is
        // not text.
        return key is string name ? Template(name).Instantiate(Of(parent), instantiateInWorldSpace) : null;
    }

    public SceneObject? Instantiate<TKey>(TKey key, Vector3 position, Quaternion rotation, Transform? parent = null) where TKey : notnull
    {
        if (TryGetPool<TKey, IEngineComponentPool<SceneObject>>(key, out var pool))
            return pool.Get(position, rotation, parent);

        return key is string name ? Template(name).Instantiate(position, rotation, Of(parent)) : null;
    }

    /// <summary>Takes an object from the pool like the method above, and returns a component of it.</summary>
    public T? Instantiate<TKey, T>(TKey key, Transform? parent = null, bool instantiateInWorldSpace = false)
        where TKey : notnull
        where T : Component
    {
        if (TryGetPool<TKey, IEngineComponentPool<T>>(key, out var pool))
            return pool.Get(parent, instantiateInWorldSpace);

        // PartOf throws if the copy lacks the component. The copy already exists in the scene by
        // then.
        return key is string name ? PartOf<T>(Template(name).Instantiate(Of(parent), instantiateInWorldSpace)) : null;
    }

    public T? Instantiate<TKey, T>(TKey key, Vector3 position, Quaternion rotation, Transform? parent = null)
        where TKey : notnull
        where T : Component
    {
        if (TryGetPool<TKey, IEngineComponentPool<T>>(key, out var pool))
            return pool.Get(position, rotation, parent);

        return key is string name ? PartOf<T>(Template(name).Instantiate(position, rotation, Of(parent))) : null;
    }

    public T Instantiate<T>(Transform? parent = null, bool instantiateInWorldSpace = false) where T : Component =>
        Instantiate<T>(typeof(T).Name, parent, instantiateInWorldSpace);

    /// <summary>
    /// The result is not null, because a text key either yields a component or throws.
    /// </summary>
    public T Instantiate<T>(string templateName, Transform? parent = null, bool instantiateInWorldSpace = false) where T : Component =>
        Instantiate<string, T>(templateName, parent, instantiateInWorldSpace)!;

    public T Instantiate<T>(Vector3 position, Quaternion rotation, Transform? parent = null) where T : Component =>
        Instantiate<T>(typeof(T).Name, position, rotation, parent);

    public T Instantiate<T>(string templateName, Vector3 position, Quaternion rotation, Transform? parent = null) where T : Component =>
        Instantiate<string, T>(templateName, position, rotation, parent)!;

    /// <summary>Returns an object to its pool, or destroys it if there is none.</summary>
    public void Destroy<TKey>(TKey key, SceneObject? instance) where TKey : notnull
    {
        // Covers null as well as an object that the engine has already destroyed.
        if (!instance.Exists())
            return;

        // The untyped interface fits a pool of any element type. The pool's own cast then throws
        // if the instance is of the wrong type.
        if (TryGetPool<TKey, IObjectPool>(key, out var pool))
            pool.Add(instance);
        else
            instance.Destroy();
    }

    public void Destroy<TKey, T>(TKey key, T? instance) where TKey : notnull where T : Component
    {
        if (!instance.Exists())
            return;

        // The pool takes the component, while without a pool the whole scene object goes, not just
        // the component.
        if (TryGetPool<TKey, IObjectPool>(key, out var pool))
            pool.Add(instance);
        else
            instance.SceneObject.Destroy();
    }

    /// <summary>
    /// The key comes from the static type: an instance held in a variable of a base class is looked
    /// up under the base class's name.
    /// </summary>
    public void Destroy<T>(T? instance) where T : Component => Destroy(typeof(T).Name, instance);

    public void Destroy<T>(string templateName, T? instance) where T : Component => Destroy<string, T>(templateName, instance);

    /// <summary>
    /// Templates take a scene object as parent, and a destroyed transform counts as no parent.
    /// </summary>
    private static SceneObject? Of(Transform? transform) => transform.Exists() ? transform.SceneObject : null;
}
