namespace Game.Match.Movement;

/// <summary>The actions that a lock prevents.</summary>
public enum LockSkill
{
    Movement,
}
