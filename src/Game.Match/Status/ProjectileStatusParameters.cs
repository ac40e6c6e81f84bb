using Game.Match.Effects;
using Game.Match.Skills;

namespace Game.Match.Status;

/// <summary>A status that hits with certain skills bring.</summary>
/// <param name="Behaviour">The status.</param>
/// <param name="Duration">In ticks; none lasts for good.</param>
/// <param name="Source">The player whose doing it is.</param>
/// <param name="Attributes">The status's numbers, named as in <see cref="StatusAttributes"/>.</param>
/// <param name="EffectType">Shown on whoever has the status.</param>
/// <param name="AffectedSkills">The skills whose hits bring it.</param>
public readonly record struct ProjectileStatusParameters(
    StatusBehaviour Behaviour,
    int? Duration,
    uint? Source,
    IReadOnlyDictionary<string, float>? Attributes,
    EffectType EffectType,
    IReadOnlySet<SkillCategory> AffectedSkills);
