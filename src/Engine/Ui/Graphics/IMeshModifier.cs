namespace Engine.Ui;

/// <summary>A component that changes the finished quads of the graphic beside it.</summary>
public interface IMeshModifier
{
    void ModifyMesh(QuadMesh mesh);
}
