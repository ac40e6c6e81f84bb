namespace Engine.Ui;

/// <summary>What a grid keeps fixed.</summary>
public enum GridConstraint
{
    Flexible,
    FixedColumns,
    FixedRows,
}
