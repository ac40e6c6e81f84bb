namespace Engine.Particles;

/// <summary>Lets force fields of the scene push particles.</summary>
public sealed partial class ExternalForcesModule : ParticleModule
{
    [Field] public InfluenceFilter InfluenceFilter { get; set; }
    [Field] public float Multiplier { get; set; } = 1;
    [Field] public List<ParticleForceField?> Influences { get; private set; } = [];
    public int InfluenceCount => Influences.Count;

    [Field] public LayerMask InfluenceMask { get; set; } = LayerMask.All;

    internal void Apply(ParticleBuffer particles, in ParticleSpace space, float seconds, List<ParticleForceField> fields)
    {
        foreach (var field in fields)
        {
            var isNear = InfluenceFilter != InfluenceFilter.List && InfluenceMask.Contains(field.Layer);
            if (isNear || (InfluenceFilter != InfluenceFilter.LayerMask && Influences.Contains(field)))
                field.Push(particles, space, seconds * Multiplier);
        }
    }
}

/// <summary>Which force fields apply: those on certain layers, those in a list, or both.</summary>
public enum InfluenceFilter
{
    LayerMask,
    List,
    LayerMaskAndList,
}
