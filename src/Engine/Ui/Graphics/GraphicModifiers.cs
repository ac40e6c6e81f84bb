using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A component that may replace the material of the graphic beside it, asked whenever that is marked dirty.</summary>
public interface IMaterialModifier
{
    Material GetModifiedMaterial(Material baseMaterial);
}

/// <summary>A component that changes the finished quads of the graphic beside it.</summary>
public interface IMeshModifier
{
    void ModifyMesh(QuadMesh mesh);
}
