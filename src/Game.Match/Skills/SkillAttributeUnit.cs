namespace Game.Match.Skills;

/// <summary>The unit in which screens show a number of a skill.</summary>
public enum SkillAttributeUnit
{
    None = 0,
    Milliseconds = 1,
    Seconds = 2,
    Percentage = 3,
    Degrees = 4,
}
