using Engine.Network;
using Game.Match.Health;
using Game.Match.Skills;

namespace Game.Match.Flow;

/// <summary>Someone was killed or knocked down.</summary>
/// <param name="TrophiesDelta">What the match is worth to the receiver right now.</param>
/// <param name="AbilitySystemId">The ability graph that killed, if one did.</param>
[Wire]
public readonly partial record struct SomeoneDiesStruct(
    uint AttackerId,
    string? AttackerName,
    string? AttackerChar,
    ChangeHealthOrigin AttackerWeapon,
    SkillRarity RarityWeapon,
    uint DeadId,
    string? DeadName,
    string? DeadChar,
    short TrophiesDelta,
    byte PlayersCount,
    byte GuardsCount,
    byte StarsUnits,
    int AbilitySystemId);
