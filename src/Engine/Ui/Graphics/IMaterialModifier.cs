using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A component that may replace the material of the graphic beside it, asked whenever that is marked dirty.</summary>
public interface IMaterialModifier
{
    Material GetModifiedMaterial(Material baseMaterial);
}
