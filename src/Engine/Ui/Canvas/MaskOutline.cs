using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>The outline by which a mask clips in addition to its rectangle, in the form that the canvas shader reads.</summary>
/// <param name="Texture">The picture whose opaque parts are visible; null for a rounded box.</param>
/// <param name="Shape">Half the size and the radius of a rounded box, then 0 for no outline, 1 for a box, 2 for a picture.</param>
/// <param name="X">Transforms a point of the canvas into the shape's first coordinate.</param>
/// <param name="Y">Transforms a point of the canvas into the shape's second coordinate.</param>
internal readonly record struct MaskOutline(Texture? Texture, Vector4 Shape, Vector4 X, Vector4 Y)
{
    public static MaskOutline Of(Mask mask, Transform canvas)
    {
        var image = mask.GetComponent<Image>();
        var toMask = canvas.LocalToWorld * mask.Transform.WorldToLocal;
        var isTurned = MathF.Abs(toMask.M12) > 1e-4f * MathF.Abs(toMask.M11);
        var isShaped = image.Exists() && image.Enabled;
        if (!isShaped && !isTurned)
            return default;

        var x = new Vector4(toMask.M11, toMask.M21, toMask.M41, 0);
        var y = new Vector4(toMask.M12, toMask.M22, toMask.M42, 0);
        if (isShaped && image!.Sprite is { Texture: { } texture } sprite)
            return OfPicture(texture, sprite.Uv, image.PictureRect, x, y);

        var radius = isShaped ? image!.CornerRadius : 0;
        return radius > 0 || isTurned ? OfBox(mask.VisibleRect, radius, x, y) : default;
    }

    private static MaskOutline OfPicture(Texture texture, Rect uv, Rect place, Vector4 x, Vector4 y)
    {
        if (place.Width <= 0 || place.Height <= 0)
            return default;

        var scale = uv.Size / place.Size;
        var start = uv.Min - place.Min * scale;
        return new MaskOutline(texture, new Vector4(0, 0, 0, 2), x * scale.X + new Vector4(0, 0, start.X, 0), y * scale.Y + new Vector4(0, 0, start.Y, 0));
    }

    private static MaskOutline OfBox(Rect place, float radius, Vector4 x, Vector4 y)
    {
        var half = place.Size / 2;
        var shape = new Vector4(half, MathF.Min(radius, MathF.Min(half.X, half.Y)), 1);
        return new MaskOutline(null, shape, x - new Vector4(0, 0, place.Center.X, 0), y - new Vector4(0, 0, place.Center.Y, 0));
    }
}
