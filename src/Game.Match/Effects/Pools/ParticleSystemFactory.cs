using System.Diagnostics.CodeAnalysis;
using Engine.Particles;
using Game.Platform.Assets;
using Game.Platform.Pools;

namespace Game.Match.Effects;

/// <summary>Registry of the pools of all particle effects, so that all users of an effect share one pool.</summary>
/// <remarks>A pool is registered by the type of its components, the type of its key and the key.</remarks>
public static partial class ParticleSystemFactory
{
    [Dependency] private static partial State Shared { get; }
    [Dependency] private static partial ContentAssets ContentAssets { get; }

    private static Dictionary<Type, Dictionary<Type, IObjectPoolDict>> ObjectPools => Shared.ObjectPools;

    private static IAssetBundleWrapper LocalBundle => ContentAssets;

    /// <summary>Effects whose pools are filled in advance, and the number of plain systems that they share.</summary>
    public static PooledParticleSystemTemplateContainer PooledParticleSystemTemplateContainer =>
        Load<PooledParticleSystemTemplateContainer>(nameof(PooledParticleSystemTemplateContainer));

    /// <summary>Number of plain systems to create in advance, if an A/B test overrides the content's value.</summary>
    public static int? MainPoolCapacity
    {
        get => Shared.MainPoolCapacity;
        set => Shared.MainPoolCapacity = value;
    }

    /// <summary>Recreates the shared pool of plain particle systems, and a pool for each effect known in advance.</summary>
    public static void Setup()
    {
        Clear();
        var container = PooledParticleSystemTemplateContainer;
        var shared = new ComponentPool<ParticleSystem>(Load<ParticleSystem>(nameof(ParticleSystem)));
        RegisterPool<string, ParticleSystem>(nameof(ParticleSystem), shared);
        shared.Allocate(MainPoolCapacity ?? container.MainPoolCapacity);
        container.CreatePools();
    }

    /// <summary>Clears and removes all pools.</summary>
    public static void Clear()
    {
        foreach (var pools in ObjectPools.Values)
        {
            foreach (var pool in pools.Values)
                pool.Clear();
        }

        ObjectPools.Clear();
    }

    /// <summary>Returns the pool of an effect, and creates it on the first request.</summary>
    public static IParticleSystemPool CreatePool<TKey>(TKey key, ParticleSystem template) where TKey : notnull
    {
        if (TryGetPool<TKey, ParticleSystem>(key, out var known))
            return (IParticleSystemPool)known;

        var pool = CreatePoolInternal(template);
        RegisterPool<TKey, ParticleSystem>(key, pool);
        return pool;
    }

    public static void RegisterPool<TKey, T>(TKey key, IObjectPool pool) where TKey : notnull where T : Component
    {
        if (!ObjectPools.TryGetValue(typeof(T), out var pools))
            ObjectPools[typeof(T)] = pools = [];

        if (!pools.TryGetValue(typeof(TKey), out var table))
            pools[typeof(TKey)] = table = new ObjectPoolDict<TKey>();

        ((ObjectPoolDict<TKey>)table).Add(key, pool);
    }

    public static bool TryGetPool<TKey, T>(TKey key, [NotNullWhen(true)] out IObjectPool<T>? pool) where TKey : notnull where T : Component
    {
        pool = null;
        if (!ObjectPools.TryGetValue(typeof(T), out var pools)
            || !pools.TryGetValue(typeof(TKey), out var table)
            || !((ObjectPoolDict<TKey>)table).TryGetValue(key, out var found))
            return false;

        pool = (IObjectPool<T>)found;
        return true;
    }

    /// <summary>Finds the pool registered under the name of its component type.</summary>
    public static bool TryGetPool<T>([NotNullWhen(true)] out IObjectPool<T>? pool) where T : Component => TryGetPool(typeof(T).Name, out pool);

    private static IParticleSystemPool CreatePoolInternal(ParticleSystem template) =>
        TryGetPool<ParticleSystem>(out var shared) ? new ParticleSystemPool(template, shared) : new MockParticleSystemPool(template);

    private static T Load<T>(string name) where T : class
    {
        var asset = LocalBundle.LoadAsset<T>(name, cacheAsset: true);
        return asset.Exists() ? asset : throw new InvalidOperationException($"The content has no {name}.");
    }

    private sealed class State
    {
        public Dictionary<Type, Dictionary<Type, IObjectPoolDict>> ObjectPools { get; } = [];
        public int? MainPoolCapacity { get; set; }
    }
}
