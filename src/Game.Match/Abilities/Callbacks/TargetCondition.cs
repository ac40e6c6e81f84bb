namespace Game.Match.Abilities;

/// <summary>Which targets count.</summary>
[Flags]
public enum TargetCondition
{
    None = 0,
    Ally = 1,
    Enemy = 2,
    Self = 4,
    NotPlayer = 8,
}
