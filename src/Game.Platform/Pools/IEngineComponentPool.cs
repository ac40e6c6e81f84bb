using System.Numerics;
using Game.Platform.Collections;

namespace Game.Platform.Pools;

/// <summary>A pool that can place an object under a parent.</summary>
public interface IEngineComponentPool<T> : IObjectPool<T>, IObjectPool
{
    /// <summary>Returns an object under a parent, and keeps either its world position or its local one.</summary>
    T Get(Transform? parent, bool worldSpace = false);

    T Get(Vector3 position, Quaternion rotation, Transform? parent = null);
}
