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
    bool IsRightToLeft = false);
