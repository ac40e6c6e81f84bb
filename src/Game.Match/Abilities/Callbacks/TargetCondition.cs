namespace Game.Match.Abilities;

/// <summary>Sides that a callback acts on.</summary>
[Flags]
public enum TargetCondition
{
    None = 0,
    Ally = 1,
    Enemy = 2,
    Self = 4,
    NotPlayer = 8,
}
