using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Lists the effects whose pools are filled before a match begins.</summary>
public sealed partial class PooledParticleSystemTemplateContainer : DataAsset
{
    /// <summary>Templates without duplicates.</summary>
    [Field] private List<ParticleSystem> _templates = [];

    /// <summary>Number of copies of each effect to build in advance.</summary>
    [Field] private int _warmup = 4;

    /// <summary>Number of plain systems to create in advance, shared by all effects.</summary>
    [Field] public int MainPoolCapacity { get; set; }

    public IReadOnlyList<ParticleSystem> Templates => _templates;

    /// <summary>Creates all pools. Builds all copies before returning any, so that there are enough plain systems for their first uses.</summary>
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
