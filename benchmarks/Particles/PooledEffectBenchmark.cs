using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Platform.Assets;

namespace Benchmarks.Particles;

/// <summary>The use of one pooled effect, from the pool and back.</summary>
[MemoryDiagnoser]
public class PooledEffectBenchmark
{
    private readonly Runtime _runtime = new();
    private PooledParticleSystem _small = null!;
    private PooledParticleSystem _large = null!;

    [GlobalSetup]
    public void Setup()
    {
        _runtime.Enter();
        ParticleSystemFactory.Setup();
        (_small, _large) = (Create("RunDust"), Create("Explosion"));
        for (var i = 0; i < 200; i++)
            PlayInTurn();
    }

    /// <summary>Sets up one plain system.</summary>
    [Benchmark]
    public void OneSystem() => Round(_small);

    /// <summary>Sets up six systems that were used for other effects before.</summary>
    [Benchmark]
    public void PlayInTurn()
    {
        Round(_large);
        Round(_small);
    }

    /// <summary>A whole explosion with all of its frames.</summary>
    [Benchmark]
    public void WholeLife()
    {
        _large.Play();
        while (_large.IsBusy)
            _runtime.Frame(1 / 60.0);
    }

    /// <summary>Fills the pools, for which the start of a match has to wait.</summary>
    [Benchmark]
    public void SetupPools() => ParticleSystemFactory.Setup();

    private static void Round(PooledParticleSystem effect)
    {
        effect.Play();
        effect.DestroyInstance();
    }

    private static PooledParticleSystem Create(string name)
    {
        var effect = new SceneObject(name).AddComponent<PooledParticleSystem>();
        effect.Template = Runtime.Current.Get<ContentAssets>().LoadAsset<ParticleSystem>(name, cacheAsset: true);
        effect.SetPool();
        return effect;
    }
}
