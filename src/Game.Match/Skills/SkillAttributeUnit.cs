namespace Game.Match.Skills;

/// <summary>The units in which screens show values of skills.</summary>
public enum SkillAttributeUnit
{
    None = 0,
    Milliseconds = 1,
    Seconds = 2,
    Percentage = 3,
    Degrees = 4,
}
