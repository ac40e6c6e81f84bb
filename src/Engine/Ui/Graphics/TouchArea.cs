namespace Engine.Ui;

/// <summary>An invisible element that receives pointer events.</summary>
[Widget]
public sealed partial class TouchArea : Graphic
{
    protected override void Build(QuadMesh mesh)
    {
    }
}
