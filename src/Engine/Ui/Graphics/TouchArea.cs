namespace Engine.Ui;

/// <summary>Meets pointers without showing anything.</summary>
[Widget]
public sealed partial class TouchArea : Graphic
{
    protected override void Build(QuadMesh mesh)
    {
    }
}
