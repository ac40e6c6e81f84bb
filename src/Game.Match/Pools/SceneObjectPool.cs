using System.Numerics;
using Game.Platform.Collections;

namespace Game.Match.Pools;

/// <summary>Keeps copies of a template for reuse. The last one returned is handed out first.</summary>
/// <remarks>
/// Idle objects are inactive children of the pool's root, with the template's local position but its world rotation. Objects are
/// always handed out active.
/// </remarks>
public class SceneObjectPool
{
    private readonly Stack<SceneObject> _pool = new();
    private readonly SceneObject _template;
    private readonly Action<ActionType, SceneObject>? _setupCallback;
    private readonly string _poolName;
    private readonly SceneObject _poolRoot;

    /// <param name="setupCallback">Called once for each new object, before it is stored in the pool.</param>
    /// <param name="poolRoot">The parent of idle objects; null to create one.</param>
    public SceneObjectPool(
        SceneObject template, string poolEditorName, int initialCapacity,
        Action<ActionType, SceneObject>? setupCallback = null, SceneObject? poolRoot = null)
    {
        _template = template;
        _poolName = poolEditorName;
        _setupCallback = setupCallback;
        _poolRoot = poolRoot.Exists() ? poolRoot : new SceneObject($"PoolRoot - {poolEditorName}");
        Allocate(initialCapacity, ActionType.Initialize);
    }

    /// <summary>The reasons for creating an object.</summary>
    public enum ActionType
    {
        /// <summary>The pool is filled to its initial capacity.</summary>
        Initialize = 0,

        /// <summary>The pool was empty when an object was requested.</summary>
        AddNew = 1,
    }

    /// <summary>The number of objects that the pool has created in total.</summary>
    public int AllocatedAmount { get; private set; }

    /// <summary>Hands out an active object, at a world position if one is given.</summary>
    public SceneObject GetNextAvailable(Vector3? position = null)
    {
        var next = Pop();
        if (position is { } place)
            next.Transform.Position = place;

        next.SetActive(true);
        return next;
    }

    /// <summary>Takes back an object that this pool handed out.</summary>
    public void Return(SceneObject sceneObject)
    {
        sceneObject.SetActive(false);
        sceneObject.SetParent(_poolRoot, keepWorldPose: false);
        sceneObject.Transform.LocalPosition = _template.Transform.LocalPosition;
        sceneObject.Transform.Rotation = _template.Transform.Rotation;
        sceneObject.Transform.LocalScale = _template.Transform.LocalScale;
        _pool.Push(sceneObject);
    }

    public void Allocate(int count, ActionType actionType)
    {
        for (; count > 0; count--)
        {
            var created = _template.Instantiate();
            AllocatedAmount++;
            _setupCallback?.Invoke(actionType, created);
            Return(created);
        }
    }

    /// <summary>Destroys the idle objects. The pool must not be used afterwards.</summary>
    public void Destroy()
    {
        foreach (var idle in _pool)
            idle.Destroy();
    }

    public override string ToString() => $"{_poolName} - Allocated: {AllocatedAmount}";

    private SceneObject Pop()
    {
        // An idle object may have been destroyed with its scene.
        while (_pool.TryPop(out var idle))
        {
            if (idle.Exists())
                return idle;
        }

        Allocate(1, ActionType.AddNew);
        return _pool.Pop();
    }
}
