using Game.Match.Effects;
using Game.Match.Skills;

namespace Game.Match.Status;

/// <summary>A status that hits with certain skills apply.</summary>
/// <param name="Behaviour">The status.</param>
/// <param name="Duration">Duration in ticks; null for no end.</param>
/// <param name="Source">The player who counts as the source.</param>
/// <param name="Attributes">The status's values, by the names in <see cref="StatusAttributes"/>.</param>
/// <param name="EffectType">The effect that is shown on the victim.</param>
/// <param name="AffectedSkills">The skills whose hits apply the status.</param>
public readonly record struct ProjectileStatusParameters(
    StatusBehaviour Behaviour,
    int? Duration,
    uint? Source,
    IReadOnlyDictionary<string, float>? Attributes,
    EffectType EffectType,
    IReadOnlySet<SkillCategory> AffectedSkills);
