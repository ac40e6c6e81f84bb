using Game.Match.Characters;

namespace Game.Match.Health;

/// <summary>A player has used a skill, or hit somebody with it.</summary>
public readonly record struct FirstHitPlayerData(SkillCategory Category, bool SkillUseEvent);
