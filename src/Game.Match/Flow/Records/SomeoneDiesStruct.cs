using Engine.Network;
using Game.Match.Health;
using Game.Match.Skills;

namespace Game.Match.Flow;

/// <summary>A player was killed or knocked down.</summary>
/// <param name="TrophiesDelta">The trophies that the receiver would win or lose if the match ended now.</param>
/// <param name="AbilitySystemId">The ability graph that killed the player, if any.</param>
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
