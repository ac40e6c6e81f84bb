using Game.Match.Effects;

namespace Game.Match.Status;

/// <summary>A status that shots bring to whom they hit. Clients only learn how many there are.</summary>
/// <param name="ShootStatusBehaviour">None on clients.</param>
/// <param name="Duration">In ticks; none lasts for good.</param>
/// <param name="SourceId">The player whose doing it is.</param>
public readonly record struct StatusShootData(
    StatusBehaviour? ShootStatusBehaviour,
    int? Duration,
    uint? SourceId,
    IReadOnlyDictionary<string, float>? Parameters,
    EffectType EffectTypeOnPlayer,
    VisualEffectWeapon EffectTypeOnWeapon);
