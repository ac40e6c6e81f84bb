/*
 * Turns colour text into a Color through the CSS value parser, which gets an instance of this
 * class to look up names.
 */
using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>The colour names of the web.</summary>
public sealed class PageColors : RAdapter
{
    private static readonly CssValueParser Values = new(new PageColors(), Vector2.Zero);

    public static bool TryParse(string? text, out Color color)
    {
        var isColor = Values.TryGetColor(text ?? "", out var parsed);
        color = parsed;
        return isColor;
    }

    /// <summary>
    /// Unknown names and system colours such as "Window" give the default value, with zero alpha.
    /// </summary>
    public override Color32 GetColor(string colorName) =>
        System.Drawing.Color.FromName(colorName) is { IsKnownColor: true, IsSystemColor: false } color ? new Color32(color.R, color.G, color.B, color.A) : default;
}
