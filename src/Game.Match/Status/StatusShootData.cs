using Game.Match.Effects;

namespace Game.Match.Status;

/// <summary>A status that a shot applies to its victim. Clients only receive the number of these.</summary>
/// <param name="ShootStatusBehaviour">The status; null on clients.</param>
/// <param name="Duration">Duration in ticks; null for no end.</param>
/// <param name="SourceId">The network id of the player who counts as the source.</param>
public readonly record struct StatusShootData(
    StatusBehaviour? ShootStatusBehaviour,
    int? Duration,
    uint? SourceId,
    IReadOnlyDictionary<string, float>? Parameters,
    EffectType EffectTypeOnPlayer,
    VisualEffectWeapon EffectTypeOnWeapon);
