/*
 * Defines the operators that graph nodes can choose and evaluates them in two Compare overloads,
 * one for numbers and one for booleans.
 */
namespace Game.Match.Abilities;

public enum ComparisonOperators
{
    /// <summary>
    /// As the first member it is 0, so a node whose operator isn't set uses it.
    /// </summary>
    EqualTo,
    NotEqualTo,
    GreaterThan,
    LessThan,
    EqualsOrGreaterThan,
    EqualsOrLessThan,
}

public enum LogicalOperators
{
    /// <summary>
    /// Also the value of an operator that isn't set.
    /// </summary>
    And,
    Or,
    Xor,
    Equal,
}

/// <summary>Compares numbers and combines booleans of a graph.</summary>
public static class ComparisonNodeHelper
{
    /// <summary>
    /// If either number is NaN, only NotEqualTo is true. Equality is exact, with no tolerance.
    /// </summary>
    public static bool Compare(ComparisonOperators comparisonOperator, double a, double b) => comparisonOperator switch
    {
        ComparisonOperators.EqualTo => a == b,
        ComparisonOperators.NotEqualTo => a != b,
        ComparisonOperators.GreaterThan => a > b,
        ComparisonOperators.LessThan => a < b,
        ComparisonOperators.EqualsOrGreaterThan => a >= b,
        ComparisonOperators.EqualsOrLessThan => a <= b,
        _ => throw new ArgumentOutOfRangeException(nameof(comparisonOperator), comparisonOperator, "Invalid Comparison Node Operation"),
    };

    /// <summary>
    /// Both arguments are already evaluated here, so And and Or don't spare the caller a read.
    /// </summary>
    public static bool Compare(LogicalOperators logicalOperator, bool a, bool b) => logicalOperator switch
    {
        LogicalOperators.And => a && b,
        LogicalOperators.Or => a || b,
        LogicalOperators.Xor => a != b,
        LogicalOperators.Equal => a == b,
        _ => throw new ArgumentOutOfRangeException(nameof(logicalOperator), logicalOperator, "Invalid Logical Node Operation"),
    };
}
