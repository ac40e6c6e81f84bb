namespace Engine.Ui;

/// <summary>How a text is arranged in its rectangle.</summary>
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

/// <summary>What happens to text that has no room.</summary>
public enum TextOverflow
{
    /// <summary>It sticks out.</summary>
    Overflow,

    /// <summary>Lines without room are left out.</summary>
    Truncate,

    /// <summary>The last line that fits ends in three dots.</summary>
    Ellipsis,
}
