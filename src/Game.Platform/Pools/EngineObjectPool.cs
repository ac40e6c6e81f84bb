/*
 * Adds scene handling to the stack of idle objects. Allocate copies the template and sends each
 * copy through Add, which deactivates it and resets it under the root. The Get methods pop an
 * object, place it, and activate it last, so that it does not become active at its old place.
 * Subclasses translate between the pooled type and its scene object.
 */
using System.Numerics;
using Game.Platform.Collections;

namespace Game.Platform.Pools;

/// <summary>Pools copies of a template.</summary>
/// <remarks>
/// Idle objects are inactive children of the pool's root, at the template's
/// local position and rotation. Objects in use are active if the template is.
/// </remarks>
public abstract class EngineObjectPool<T>(T source, SceneObject template, Transform root) : AbstractPool<T>, IEngineComponentPool<T>
    where T : EngineObject
{
    /// <summary>The template.</summary>
    public T Source { get; } = source;

    /// <summary>
    /// The object stays under the pool's root, because no parent is set.
    /// </summary>
    public override T Get() => Activate(base.Get());

    public T Get(Transform? parent, bool worldSpace = false)
    {
        var instance = base.Get();
        SceneObjectOf(instance).Transform.SetParent(parent, worldSpace);
        return Activate(instance);
    }

    public T Get(Vector3 position, Quaternion rotation, Transform? parent = null)
    {
        var instance = base.Get();
        var sceneObject = SceneObjectOf(instance);
        // The parent comes first, because a later change of parent without keeping the world pose
        // would move the object.
        sceneObject.Transform.SetParent(parent, keepWorldPose: false);
        sceneObject.Transform.SetPose(position, rotation);
        return Activate(instance);
    }

    public override void Add(T instance)
    {
        // Duplicates are not detected: an object returned twice would be handed out to two users.
        base.Add(instance);
        var sceneObject = SceneObjectOf(instance);
        sceneObject.SetActive(false);
        sceneObject.Transform.SetParent(root, keepWorldPose: false);
        // Undoes changes made during use. Other state of the object is left as it is.
        sceneObject.Transform.SetLocalPose(template.Transform.LocalPosition, template.Transform.LocalRotation);
        sceneObject.Transform.LocalScale = template.Transform.LocalScale;
    }

    public override void Allocate(int count)
    {
        for (; count > 0; count--)
            Add(PartOf(template.Instantiate(root.Exists() ? root.SceneObject : null)));
    }

    /// <summary>Destroys the idle objects.</summary>
    public override void Clear()
    {
        foreach (var idle in Objects)
        {
            // Idle objects can have been destroyed from outside, for example together with their
            // root.
            if (idle.Exists())
                SceneObjectOf(idle).DestroyNow();
        }

        base.Clear();
    }

    protected abstract SceneObject SceneObjectOf(T instance);

    protected abstract T PartOf(SceneObject copy);

    private T Activate(T instance)
    {
        // Copies of an inactive template stay inactive, and the caller has to activate them.
        SceneObjectOf(instance).SetActive(template.ActiveSelf);
        return instance;
    }
}
