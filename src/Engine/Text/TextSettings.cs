namespace Engine.Ui;

/// <summary>The settings by which a text is arranged in its rectangle.</summary>
public readonly record struct TextSettings(
    float FontSize,
    LayoutAlignment Alignment = LayoutAlignment.MiddleCenter,
    bool Wraps = true,
    TextOverflow Overflow = TextOverflow.Overflow,
    float LineSpacing = 1,
    float LetterSpacing = 0,
    bool IsRich = true,
    bool IsRightToLeft = false,
    bool AlignsOutlines = false);

/// <summary>The treatment of text that does not fit its rectangle.</summary>
public enum TextOverflow
{
    /// <summary>The text extends beyond the rectangle.</summary>
    Overflow,

    /// <summary>Lines that do not fit are left out.</summary>
    Truncate,

    /// <summary>The last line that fits ends in three dots.</summary>
    Ellipsis,
}
