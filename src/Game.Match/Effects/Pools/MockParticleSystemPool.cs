/*
 * Serves each request by instantiating the source effect's object, so no pool of plain systems is
 * needed. The overloads that take a duration or an action meet in one method, which makes the
 * copy, then adapts its speed, then its material properties. Add destroys the copy, and Clear only
 * sets a flag, so copies still in use stay until they are added back.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Platform.Pools;

namespace Game.Match.Effects;

/// <summary>Replacement without shared systems: copies the effect for each use and destroys it afterwards.</summary>
public sealed class MockParticleSystemPool : IParticleSystemPool
{
    /// <summary>
    /// Scratch block, refilled for each renderer in turn.
    /// </summary>
    private readonly MaterialPropertyBlock _mpb = new();
    private readonly ParticleSystem _source;

    public MockParticleSystemPool(ParticleSystem source)
    {
        _source = source;
        (TotalPlaybackTime, Loop) = source.ComputeHierarchyPlaybackTime();
    }

    public bool Loop { get; }
    public float TotalPlaybackTime { get; }
    public bool IsCleared { get; private set; }

    public ParticleSystem Get() => SystemOf(_source.SceneObject.Instantiate());

    public ParticleSystem Get(Transform? parent, bool worldSpace = false) => SystemOf(_source.SceneObject.Instantiate(ObjectOf(parent), worldSpace));

    public ParticleSystem Get(Vector3 position, Quaternion rotation, Transform? parent = null) =>
        SystemOf(_source.SceneObject.Instantiate(position, rotation, ObjectOf(parent)));

    public ParticleSystem Get(float duration, Transform? parent, bool worldSpace = false) => Get(duration, null, parent, worldSpace);

    /// <summary>
    /// Passing the effect's own duration gives a speed factor of 1, so only the material properties
    /// change.
    /// </summary>
    public ParticleSystem Get(Action<MaterialPropertyBlock>? mpbAction, Transform? parent, bool worldSpace = false) =>
        Get(TotalPlaybackTime, mpbAction, parent, worldSpace);

    public ParticleSystem Get(float duration, Action<MaterialPropertyBlock>? mpbAction, Transform? parent, bool worldSpace = false)
    {
        var instance = Get(parent, worldSpace);
        SetDuration(instance, duration);
        SetMaterialPropertyBlock(instance, mpbAction);
        return instance;
    }

    public void Add(ParticleSystem instance)
    {
        if (instance.Exists())
            instance.SceneObject.Destroy();
    }

    void IObjectPool.Add(object instance) => Add((ParticleSystem)instance);

    public void Clear() => IsCleared = true;

    private void SetDuration(ParticleSystem instance, float duration)
    {
        // A 3 second effect asked to last 1.5 seconds gets factor 2. Zero divided by zero gives
        // NaN, as when an effect of length 0 is requested with its own duration, and the speeds
        // then stay as they are.
        var factor = TotalPlaybackTime / duration;
        if (float.IsNaN(factor))
            return;

        // Multiplying instead of assigning keeps the ratio between systems that have different
        // speeds.
        foreach (var system in instance.GetComponentsInChildren<ParticleSystem>())
            system.Main.SimulationSpeed *= factor;
    }

    private void SetMaterialPropertyBlock(ParticleSystem instance, Action<MaterialPropertyBlock>? mpbAction)
    {
        if (mpbAction == null)
            return;

        foreach (var renderer in instance.GetComponentsInChildren<ParticleSystemRenderer>())
        {
            // Reads the renderer's present properties first, so that the action adds to them
            // instead of to those of the previous renderer.
            renderer.GetPropertyBlock(_mpb);
            mpbAction(_mpb);
            renderer.SetPropertyBlock(_mpb);
        }
    }

    private static ParticleSystem SystemOf(SceneObject copy) => copy.GetComponent<ParticleSystem>()!;

    /// <summary>
    /// A parent that is null or no longer exists gives a copy without a parent.
    /// </summary>
    private static SceneObject? ObjectOf(Transform? parent) => parent.Exists() ? parent.SceneObject : null;
}
