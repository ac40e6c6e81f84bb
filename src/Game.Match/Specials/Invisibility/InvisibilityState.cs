namespace Game.Match.Specials;

/// <summary>Whether a player is invisible, and by which cause.</summary>
public enum InvisibilityState
{
    NotInvisible,
    InvisibleFromActiveSkill,
    InvisibleFromPassiveSkill,
}
