namespace Game.Match.Items;

/// <summary>The type of the skill value that a bonus changes.</summary>
public enum BonusType
{
    Short = 0,
    Byte = 1,
    Float = 2,
}
