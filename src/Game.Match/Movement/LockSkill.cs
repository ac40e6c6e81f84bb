namespace Game.Match.Movement;

/// <summary>What a lock keeps a player from doing.</summary>
public enum LockSkill
{
    Movement,
}
