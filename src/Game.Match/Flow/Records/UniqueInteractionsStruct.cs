using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Flow;

/// <summary>A player got or dropped a unique skill.</summary>
[Wire]
public readonly partial record struct UniqueInteractionsStruct(
    bool IsGetting,
    uint PlayerId,
    string? PlayerName,
    string? PlayerChar,
    SkillCategory UniqueType);
