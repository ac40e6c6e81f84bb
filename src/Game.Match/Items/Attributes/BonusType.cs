namespace Game.Match.Items;

/// <summary>The data types of the skill values that a bonus changes.</summary>
public enum BonusType
{
    Short = 0,
    Byte = 1,
    Float = 2,
}
