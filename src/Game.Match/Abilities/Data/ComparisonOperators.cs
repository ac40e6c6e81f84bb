namespace Game.Match.Abilities;

/// <summary>How two numbers are compared.</summary>
public enum ComparisonOperators
{
    EqualTo,
    NotEqualTo,
    GreaterThan,
    LessThan,
    EqualsOrGreaterThan,
    EqualsOrLessThan,
}
