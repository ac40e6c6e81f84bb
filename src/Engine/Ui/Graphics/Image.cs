using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws a sprite in its rectangle, or a plain shape without a sprite. An image whose sprite is still to come draws nothing.</summary>
[Widget(Value = "sprite")]
public partial class Image : Graphic, ILayoutElement
{
    [Field] public partial Sprite? Sprite { get; set; }
    [Field] public partial ImageKind Kind { get; set; }

    /// <summary>Whether the picture keeps its aspect ratio inside the rectangle.</summary>
    [Field] public partial bool PreserveAspect { get; set; }

    /// <summary>Factor on the pixel density; above 1, borders and tiles become smaller.</summary>
    [Field] public partial float PixelsPerUnitMultiplier { get; set; } = 1;

    /// <summary>The corner radius of the picture or of the plain shape.</summary>
    [Field] public partial float Radius { get; set; }
    [Field] public partial FillMethod FillMethod { get; set; }

    /// <summary>The visible part of a filled image, from 0 to 1.</summary>
    [Field] public partial float FillAmount { get; set; } = 1;

    /// <summary>Whether the fill grows from the right, from the top, or counter-clockwise.</summary>
    [Field] public partial bool FillsBackwards { get; set; }

    public override Texture? MainTexture => Sprite.Exists() ? Sprite.Texture : null;

    public virtual LayoutSize GetLayoutSize(Axis axis) =>
        Sprite.Exists() ? new LayoutSize(0, Sprite.Size[(int)axis] / PixelsPerUnitMultiplier, -1) : LayoutSize.None;

    /// <summary>
    /// Whether the image is meant for a picture. Until that is set, the image draws nothing, because a plain shape would be a white box.
    /// </summary>
    internal bool IsForPicture { get; set; }

    /// <summary>The rectangle of the sprite, in the element's local space.</summary>
    internal Rect PictureRect =>
        PreserveAspect && Sprite.Exists() ? Fit(RectTransform.Rect, Sprite.Size) : RectTransform.Rect;

    /// <summary>The corner radius of the plain shape.</summary>
    internal virtual float CornerRadius => Radius;

    protected sealed override void Build(QuadMesh mesh)
    {
        BuildWhole(mesh);
        if (Kind == ImageKind.Filled && FillAmount < 1)
            FillCut.Apply(mesh, RectTransform.Rect, FillMethod, FillAmount, FillsBackwards);
    }

    /// <summary>Adds the quads of the completely filled image.</summary>
    protected virtual void BuildWhole(QuadMesh mesh)
    {
        var rect = PictureRect;
        var sprite = Sprite;
        if (!sprite.Exists())
        {
            // An aspect ratio is only preserved for pictures, so this image is waiting for one.
            if (!IsForPicture && !PreserveAspect)
                BoxQuads.Add(mesh, rect, Radius, Color, Color);

            return;
        }

        switch (Kind)
        {
            case ImageKind.Sliced when sprite.Border != default:
                SpriteQuads.AddSliced(mesh, rect, sprite, PixelsPerUnitMultiplier, Color);
                break;
            case ImageKind.Tiled:
                SpriteQuads.AddTiled(mesh, rect, sprite, PixelsPerUnitMultiplier, Color);
                break;
            default:
                SpriteQuads.AddWhole(mesh, rect, sprite.Uv, Radius, Color);
                break;
        }
    }

    partial void OnSpriteChanged() => IsForPicture = true;
    partial void OnPixelsPerUnitMultiplierChanged() => PixelsPerUnitMultiplier = MathF.Max(0.01f, PixelsPerUnitMultiplier);
    partial void OnFillAmountChanged() => FillAmount = Math.Clamp(FillAmount, 0, 1);

    private static Rect Fit(Rect rect, Vector2 picture)
    {
        if (picture.X <= 0 || picture.Y <= 0)
            return rect;

        var size = picture * MathF.Min(rect.Width / picture.X, rect.Height / picture.Y);
        return new Rect(rect.Center - size / 2, size);
    }
}
