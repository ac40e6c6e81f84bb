namespace Engine.Particles;

/// <summary>Other systems that emit where particles of this one are born, collide or die.</summary>
public sealed partial class SubEmittersModule : ParticleModule
{
    [Field] public List<SubEmitter> SubEmitters { get; private set; } = [];

    public int Count => SubEmitters.Count;

    public void Add(ParticleSystem system, SubEmitterType type, SubEmitterProperties properties, float emitProbability = 1) =>
        SubEmitters.Add(new SubEmitter { System = system, Type = type, Properties = properties, EmitProbability = emitProbability });

    public void RemoveAt(int index) => SubEmitters.RemoveAt(index);
}
