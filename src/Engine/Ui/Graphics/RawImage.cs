using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws a texture, which may be the target of a camera; draws nothing without one.</summary>
[Widget(Value = "texture")]
public sealed partial class RawImage : Graphic
{
    [Field] public partial Texture? Texture { get; set; }

    /// <summary>The visible part of the texture, from 0 to 1.</summary>
    [Field] public partial Rect UvRect { get; set; } = new(0, 0, 1, 1);
    [Field] private float _radius;

    public override Texture? MainTexture => Texture;

    protected override void Build(QuadMesh mesh)
    {
        if (Texture.Exists())
            SpriteQuads.AddWhole(mesh, RectTransform.Rect, UvRect, _radius, Color);
    }
}
