using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>Replaces the material of the graphic on the same object.</summary>
internal sealed partial class GreyModifier : UiBehaviour, IMaterialModifier
{
    public int Asked { get; private set; }

    public Material GetModifiedMaterial(Material baseMaterial)
    {
        Asked++;
        return new Material(baseMaterial);
    }
}
