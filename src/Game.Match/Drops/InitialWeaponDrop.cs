using System.Numerics;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>A weapon that lies in the arena when a match begins.</summary>
public readonly record struct InitialWeaponDrop(SkillCategory Category, SkillRarity Rarity, Vector3 Position);
