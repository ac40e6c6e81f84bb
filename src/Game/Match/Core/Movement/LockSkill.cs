namespace Game.Match.Core;

/// <summary>What a lock keeps a player from doing.</summary>
public enum LockSkill
{
    Movement,
}
