namespace Game.Match.Abilities;

/// <summary>How two truths become one.</summary>
public enum LogicalOperators
{
    And,
    Or,
    Xor,
    Equal,
}
