using System.Numerics;
using Game.Platform.Collections;

namespace Game.Match.Pools;

/// <summary>Keeps copies of a template for reuse; the last one returned is the first handed out.</summary>
/// <remarks>
/// What is idle rests inactive under the pool's root at the template's local position but its world rotation, and
/// what is handed out is always active: the pools of <see cref="Pool"/> reset differently.
/// </remarks>
public class SceneObjectPool
{
    private readonly Stack<SceneObject> _pool = new();
    private readonly SceneObject _template;
    private readonly Action<ActionType, SceneObject>? _setupCallback;
    private readonly string _poolName;
    private readonly SceneObject _poolRoot;

    /// <param name="setupCallback">Runs once for every new object, before it is first parked.</param>
    /// <param name="poolRoot">The parent of idle objects; the pool makes its own when absent.</param>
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

    /// <summary>Why an object was created.</summary>
    public enum ActionType
    {
        /// <summary>To fill the pool to its initial capacity.</summary>
        Initialize = 0,

        /// <summary>Because the pool was empty when an object was asked for.</summary>
        AddNew = 1,
    }

    /// <summary>How many objects the pool ever created.</summary>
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

    /// <summary>Destroys the idle objects; the pool is not used any more.</summary>
    public void Destroy()
    {
        foreach (var idle in _pool)
            idle.Destroy();
    }

    public override string ToString() => $"{_poolName} - Allocated: {AllocatedAmount}";

    private SceneObject Pop()
    {
        // A parked object may have gone with its scene.
        while (_pool.TryPop(out var idle))
        {
            if (idle.Exists())
                return idle;
        }

        Allocate(1, ActionType.AddNew);
        return _pool.Pop();
    }
}
