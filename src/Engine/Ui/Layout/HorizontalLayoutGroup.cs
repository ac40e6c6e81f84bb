namespace Engine.Ui;

/// <summary>Places children from left to right.</summary>
[Widget("Row")]
public sealed partial class HorizontalLayoutGroup : LinearLayoutGroup
{
    protected override Axis Direction => Axis.Horizontal;
}
