namespace Engine.Ui;

/// <summary>Places children from top to bottom.</summary>
[Widget("Column")]
public sealed partial class VerticalLayoutGroup : LinearLayoutGroup
{
    protected override Axis Direction => Axis.Vertical;
}
