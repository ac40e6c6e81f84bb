/*
 * Copies chosen groups of properties from one label to another. The flags are tested
 * independently, so they combine freely, and groups left out keep the target's values. Layout and
 * shadow have their own helpers.
 */
using Engine.Ui;
using Game.Platform.Objects;

namespace Game.Platform.Ui;

public static class TextExtensions
{
    /// <summary>The properties that one label copies from another.</summary>
    [Flags]
    public enum CopyOptions
    {
        /// <summary>
        /// Each option has its own bit: Text | Color is 3 and runs just those two branches.
        /// </summary>
        None = 0,
        Text = 1,
        Color = 2,
        Font = 4,
        Layout = 8,
        Shadow = 16,
    }

    /// <summary>
    /// Without options, only the string is copied and the target keeps its style.
    /// </summary>
    public static void Copy(this Text lhs, Text rhs, CopyOptions options = CopyOptions.Text)
    {
        if (options.HasFlag(CopyOptions.Text))
            lhs.Value = rhs.Value;

        if (options.HasFlag(CopyOptions.Color))
            lhs.Color = rhs.Color;

        if (options.HasFlag(CopyOptions.Font))
            (lhs.FontSize, lhs.FontStyle, lhs.LetterSpacing, lhs.Look) = (rhs.FontSize, rhs.FontStyle, rhs.LetterSpacing, rhs.Look);

        if (options.HasFlag(CopyOptions.Layout))
            CopyLayout(lhs, rhs);

        if (options.HasFlag(CopyOptions.Shadow))
            CopyShadow(lhs, rhs);
    }

    private static void CopyLayout(Text lhs, Text rhs)
    {
        lhs.Alignment = rhs.Alignment;
        lhs.LineSpacing = rhs.LineSpacing;
        lhs.Wraps = rhs.Wraps;
        lhs.Overflow = rhs.Overflow;
        lhs.IsRich = rhs.IsRich;
        lhs.BestFit = rhs.BestFit;
        lhs.MinSize = rhs.MinSize;
        lhs.MaxSize = rhs.MaxSize;
    }

    private static void CopyShadow(Text lhs, Text rhs)
    {
        // A source without a shadow leaves the target's as it is; otherwise the target gains the
        // component if it lacks one.
        if (rhs.TryGetComponent<Shadow>(out var shadow))
            lhs.SceneObject.GetOrAddComponent<Shadow>().Copy(shadow);
    }
}
