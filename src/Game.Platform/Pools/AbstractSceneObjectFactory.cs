using System.Diagnostics.CodeAnalysis;
using Game.Platform.Assets;

namespace Game.Platform.Pools;

/// <summary>Creates scene objects from the templates of a bundle. Registered templates are pooled.</summary>
/// <remarks>
/// A pool is identified by a key and the key's type. The default key is a text with
/// the name of the template, which for a component is the short name of its type.
/// </remarks>
public abstract partial class AbstractSceneObjectFactory(IAssetBundleWrapper assetBundleWrapper)
{
    private readonly Dictionary<Type, IObjectPoolDict> _objectPools = [];

    public SceneObject? GetTemplateFromBundle(string name) => assetBundleWrapper.LoadAsset<SceneObject>(name, cacheAsset: true);

    public SceneObject? GetTemplateFromBundle<T>() => GetTemplateFromBundle(typeof(T).Name);

    /// <summary>Loads a large template in the background, before its first copy is needed.</summary>
    public Task Prepare(string templateName) => assetBundleWrapper.PrepareTemplate(templateName);

    /// <summary>Creates a pool for copies of a template, and fills it.</summary>
    public void CreatePool<TKey>(TKey key, SceneObject template, int capacity) where TKey : notnull =>
        Fill(key, new SceneObjectPool(template), capacity);

    public void CreatePool(string templateName, int capacity)
    {
        if (IsNeeded(templateName, capacity))
            CreatePool(templateName, Template(templateName), capacity);
    }

    /// <summary>Creates a pool for copies of a template, which are accessed by one of their components.</summary>
    public void CreatePool<TKey, T>(TKey key, T template, int capacity) where TKey : notnull where T : Component =>
        Fill(key, new ComponentPool<T>(template), capacity);

    public void CreatePool<TKey, T>(TKey key, string templateName, int capacity) where TKey : notnull where T : Component
    {
        if (IsNeeded(templateName, capacity))
            CreatePool(key, PartOf<T>(Template(templateName)), capacity);
    }

    public void CreatePool<T>(string templateName, int capacity) where T : Component =>
        CreatePool<string, T>(templateName, templateName, capacity);

    public void CreatePool<T>(int capacity) where T : Component => CreatePool<T>(typeof(T).Name, capacity);

    public void RegisterPool<TKey>(TKey key, IObjectPool pool) where TKey : notnull
    {
        if (!_objectPools.TryGetValue(typeof(TKey), out var pools))
            _objectPools[typeof(TKey)] = pools = new ObjectPoolDict<TKey>();

        ((ObjectPoolDict<TKey>)pools).Add(key, pool);
    }

    /// <summary>Finds the pool with this key. The type of the key has to be the same.</summary>
    public bool TryGetPool<TKey, TPool>(TKey key, [NotNullWhen(true)] out TPool? pool)
        where TKey : notnull
        where TPool : class, IObjectPool
    {
        pool = null;
        if (!_objectPools.TryGetValue(typeof(TKey), out var pools) || !((ObjectPoolDict<TKey>)pools).TryGetValue(key, out var found))
            return false;

        pool = (TPool)found;
        return true;
    }

    /// <summary>Destroys all idle objects, and forgets the pools and templates.</summary>
    public virtual void Clear()
    {
        foreach (var pools in _objectPools.Values)
            pools.Clear();

        _objectPools.Clear();
        assetBundleWrapper.ClearCache();
    }

    private void Fill<TKey, T>(TKey key, EngineObjectPool<T> pool, int capacity) where TKey : notnull where T : EngineObject
    {
        RegisterPool(key, pool);
        pool.Allocate(capacity);
    }

    /// <summary>
    /// Whether to create the pool. With a capacity of 0 and no template, a pool is not needed, and the missing template is no error yet.
    /// </summary>
    private bool IsNeeded(string templateName, int capacity) => capacity > 0 || GetTemplateFromBundle(templateName).Exists();

    private SceneObject Template(string name)
    {
        var template = GetTemplateFromBundle(name);
        return template.Exists() ? template : throw new ArgumentException($"The bundle has no template {name}.", nameof(name));
    }

    private static T PartOf<T>(SceneObject sceneObject) where T : Component
    {
        var part = sceneObject.GetComponent<T>();
        return part.Exists() ? part : throw new InvalidOperationException($"{sceneObject.Name} has no {typeof(T).Name}.");
    }
}
