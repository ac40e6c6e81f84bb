using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>A player has used a skill, or hit another player with it.</summary>
public readonly record struct FirstHitPlayerData(SkillCategory Category, bool SkillUseEvent);
