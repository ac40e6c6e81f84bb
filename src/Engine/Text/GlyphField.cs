namespace Engine.Ui;

/// <summary>The measures of the atlas's distance fields, shared by who makes them, who places them and the shader.</summary>
public static class GlyphField
{
    /// <summary>Atlas pixels for the size of a letter.</summary>
    public const float LetterSize = 60;

    /// <summary>How far from an outline the field tells distances, in atlas pixels.</summary>
    public const float Reach = 12;
}
