using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>Calculates the sizes and positions of a page's elements, rounded down to whole units.</summary>
internal static class PagePlace
{
    /// <param name="area">The size of the parent element.</param>
    public static Vector2 FindSize(SizeConfig config, Vector2 area, int viewportWidth, int viewportHeight)
    {
        var (size, most) = (config.GetSize(viewportWidth, viewportHeight), config.GetMaxSize(viewportWidth, viewportHeight));
        var (width, height) = (Resolve(size.X, area.X), Resolve(size.Y, area.Y));
        if (most.Y.Length > 0 && Resolve(most.Y, area.Y) is var highest && height > highest)
            (width, height) = (MathF.Truncate(width * highest / height), highest);

        if (most.X.Length > 0 && Resolve(most.X, area.X) is var widest && width > widest)
            (width, height) = (widest, MathF.Truncate(height * widest / width));

        return new Vector2(width, height);
    }

    /// <summary>The upper left corner relative to the parent's. Y points upwards.</summary>
    public static Vector2 FindCorner(ObjectConfig config, Vector2 area, Vector2 size)
    {
        var position = config.Position.GetPosition();
        var corner = new Vector2(MathF.Truncate(MathF.Max(position.X, 0) * area.X), -MathF.Truncate(MathF.Max(position.Y, 0) * area.Y));
        if (config.VerticalAlign == "middle")
            corner.Y = (area.Y - size.Y) * -0.5f;

        if (config.HorizontalAlign == "center")
            corner.X = (area.X - size.X) * 0.5f;

        return corner;
    }

    private static float Resolve(SizeLength length, float area) => MathF.Truncate(MathF.Max(length.Length, 0) * (length.Type == LengthType.Fixed ? 1 : area));
}
