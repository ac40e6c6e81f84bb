using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>Resolves the names that style sheets may use for colours.</summary>
public abstract class RAdapter
{
    /// <summary>The colour for a name in lower case. An alpha of 0 means that the name is unknown.</summary>
    public abstract Color32 GetColor(string colorName);
}

/// <summary>The computed font of a text.</summary>
/// <param name="Size">The size in points.</param>
public sealed record RFont(string Family, double Size, RFontStyle Style);

[Flags]
public enum RFontStyle
{
    Regular = 0,
    Bold = 1,
    Italic = 2,
}

/// <summary>The shadow or outline of a text.</summary>
/// <param name="Size">The offset to the right and down.</param>
public sealed record RTextShadow(bool Outline, string Color, Vector2 Size);
