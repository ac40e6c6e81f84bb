using Engine.Rendering;

namespace Engine.Ui;

/// <summary>The default materials of text and sprites in the world.</summary>
internal sealed class WorldMaterials
{
    public Material Letters { get; } = new("Letters");
    public Material Pictures { get; } = new("Unlit");
    public TextLook PlainLook { get; } = new();
}
