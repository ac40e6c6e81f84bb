using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>Gives the graphic beside it a material of its own.</summary>
internal sealed partial class GreyModifier : UiBehaviour, IMaterialModifier
{
    public int Asked { get; private set; }

    public Material GetModifiedMaterial(Material baseMaterial)
    {
        Asked++;
        return new Material(baseMaterial);
    }
}
