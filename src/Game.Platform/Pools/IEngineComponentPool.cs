using System.Numerics;
using Game.Platform.Collections;

namespace Game.Platform.Pools;

/// <summary>A pool that also puts what it hands out in its place.</summary>
public interface IEngineComponentPool<T> : IObjectPool<T>, IObjectPool
{
    /// <summary>Hands out under a parent, keeping the world placement or else the local one.</summary>
    T Get(Transform? parent, bool worldSpace = false);

    T Get(Vector3 position, Quaternion rotation, Transform? parent = null);
}
