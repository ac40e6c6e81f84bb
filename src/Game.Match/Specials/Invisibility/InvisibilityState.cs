namespace Game.Match.Specials;

/// <summary>Whether a player is invisible, and why.</summary>
public enum InvisibilityState
{
    NotInvisible,
    InvisibleFromActiveSkill,
    InvisibleFromPassiveSkill,
}
