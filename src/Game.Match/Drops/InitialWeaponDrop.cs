using System.Numerics;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>A weapon that lies in the arena at the start of a match.</summary>
public readonly record struct InitialWeaponDrop(SkillCategory Category, SkillRarity Rarity, Vector3 Position);
