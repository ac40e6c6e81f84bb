using Engine.Network;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Skills;

namespace Game.Match.Flow;

/// <summary>The opponent in a kill: the killer for the player who died, the victim for the killer.</summary>
/// <param name="PlayerDied">Whether the receiver is the player who died.</param>
[Wire]
public readonly partial record struct SomeoneDiesDetailedStruct(
    uint MyId,
    uint OtherId,
    string? OtherName,
    string? OtherChar,
    uint OtherSkinId,
    ChangeHealthOrigin OtherWeapon,
    SkillRarity OtherWeaponRarity,
    short OtherLevel,
    short OtherTrophiesPlayer,
    short OtherTrophiesCharacter,
    string? OtherItems,
    string? OtherWeapons,
    bool OtherIsBot,
    short OtherHealth,
    bool PlayerDied,
    short TrophiesDelta,
    byte PlayersCount,
    byte GuardsCount,
    byte StarsUnits,
    byte Kills,
    uint PlayerPrestigeTitle,
    uint OpponentPrestigeTitle,
    int OtherCharLoadoutSize,
    int AbilitySystemId)
{
    public CharacterId CharacterId => new(OtherChar, OtherSkinId);
}
