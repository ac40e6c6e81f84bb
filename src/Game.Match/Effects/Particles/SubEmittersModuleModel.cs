using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's sub-emitters module. Refers to other systems by id.</summary>
public readonly struct SubEmittersModuleModel
{
    private readonly bool _enabled;
    private readonly List<SubEmitter> _subEmitters;

    public SubEmittersModuleModel(SubEmittersModule module)
    {
        _subEmitters = new List<SubEmitter>(module.Count);
        foreach (var sub in module.SubEmitters)
        {
            if (sub.System.Exists())
                _subEmitters.Add(new SubEmitter(sub.System.InstanceId, sub.Type, sub.Properties, sub.EmitProbability));
        }

        _enabled = _subEmitters.Count > 0 && module.Enabled;
    }

    public bool Enabled => _enabled;

    public void ClearModule(SubEmittersModule module)
    {
        module.Enabled = _enabled;
        module.SubEmitters.Clear();
    }

    /// <summary>Replaces all ids by those of the map.</summary>
    public void RemapInstanceIds(IReadOnlyDictionary<int, int> remap)
    {
        for (var i = 0; i < _subEmitters.Count; i++)
            _subEmitters[i] = _subEmitters[i] with { Id = remap[_subEmitters[i].Id] };
    }

    /// <summary>Restores the module. At this point the ids are indices in the list of systems.</summary>
    public void PopulateModule(SubEmittersModule module, IReadOnlyList<ParticleSystem> hierarchy)
    {
        ClearModule(module);
        foreach (var sub in _subEmitters)
            module.Add(hierarchy[sub.Id], sub.Type, sub.Properties, sub.EmitProbability);
    }

    public readonly record struct SubEmitter(int Id, SubEmitterType Type, SubEmitterProperties Properties, float EmitProbability);
}
