using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Names the effects that are pooled before a match begins.</summary>
public sealed partial class PooledParticleSystemTemplateContainer : DataAsset
{
    /// <summary>Each effect once.</summary>
    [Field] private List<ParticleSystem> _templates = [];

    /// <summary>How often each effect is built in advance.</summary>
    [Field] private int _warmup = 4;

    /// <summary>How many plain systems are made in advance, for all effects together.</summary>
    [Field] public int MainPoolCapacity { get; set; }

    public IReadOnlyList<ParticleSystem> Templates => _templates;

    /// <summary>Makes all pools, with as many plain systems behind them as their first uses need together.</summary>
    public void CreatePools()
    {
        var built = new List<(IParticleSystemPool Pool, ParticleSystem Instance)>(_templates.Count * _warmup);
        foreach (var template in _templates)
        {
            var pool = ParticleSystemFactory.CreatePool(template.InstanceId, template);
            for (var i = 0; i < _warmup; i++)
                built.Add((pool, pool.Get()));
        }

        foreach (var (pool, instance) in built)
            pool.Add(instance);
    }
}
