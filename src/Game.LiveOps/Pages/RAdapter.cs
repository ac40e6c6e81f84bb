using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>What a host knows that style sheets may name: its colours.</summary>
public abstract class RAdapter
{
    /// <summary>The colour of that name, in lower case; one without alpha means that there is none.</summary>
    public abstract Color32 GetColor(string colorName);
}

/// <summary>The font that a box computed for its text.</summary>
/// <param name="Size">In points.</param>
public sealed record RFont(string Family, double Size, RFontStyle Style);

[Flags]
public enum RFontStyle
{
    Regular = 0,
    Bold = 1,
    Italic = 2,
}

/// <summary>The shadow of a box's text, or the outline that four shadows draw.</summary>
/// <param name="Size">How far it lies to the right and down.</param>
public sealed record RTextShadow(bool Outline, string Color, Vector2 Size);
