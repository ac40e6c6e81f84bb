using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A component that can replace the material of the graphic on its element, called whenever the material is marked as dirty.</summary>
public interface IMaterialModifier
{
    Material GetModifiedMaterial(Material baseMaterial);
}

/// <summary>A component that changes the finished quads of the graphic on its element.</summary>
public interface IMeshModifier
{
    void ModifyMesh(QuadMesh mesh);
}
