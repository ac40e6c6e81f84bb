using Engine.Rendering;

namespace Engine.Ui;

/// <summary>What letters and pictures in the world are drawn with unless they have a material of their own.</summary>
internal sealed class WorldMaterials
{
    public Material Letters { get; } = new("Letters");
    public Material Pictures { get; } = new("Unlit");
    public TextLook PlainLook { get; } = new();
}
