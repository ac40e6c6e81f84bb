using System.Globalization;

namespace Game.LiveOps.Pages;

/// <summary>The size and maximum size of an element as written in the style sheet, such as "50%" or "12vh".</summary>
public sealed class SizeConfig
{
    public string? Width { get; set; }
    public string? Height { get; set; }
    public string? MaxWidth { get; set; }
    public string? MaxHeight { get; set; }

    /// <exception cref="FormatException">A value is not a number with a unit.</exception>
    public SizeData GetSize(int viewportWidth, int viewportHeight) =>
        new(ParseSize(Width, viewportWidth, viewportHeight), ParseSize(Height, viewportWidth, viewportHeight));

    /// <exception cref="FormatException">A value is not a number with a unit.</exception>
    public SizeData GetMaxSize(int viewportWidth, int viewportHeight) =>
        new(ParseSize(MaxWidth, viewportWidth, viewportHeight), ParseSize(MaxHeight, viewportWidth, viewportHeight));

    private static SizeLength ParseSize(string? text, int viewportWidth, int viewportHeight)
    {
        if (string.IsNullOrWhiteSpace(text))
            return SizeLength.Unknown;

        if (text.Contains('%'))
            return new SizeLength(LengthType.Percentage, Parse(text, "%"));

        if (viewportWidth == -1 || viewportHeight == -1)
            return SizeLength.Unknown;

        if (text.Contains("vh"))
            return new SizeLength(LengthType.Fixed, Parse(text, "vh") * viewportHeight);

        return text.Contains("vw") ? new SizeLength(LengthType.Fixed, Parse(text, "vw") * viewportWidth) : SizeLength.Unknown;
    }

    private static float Parse(string text, string unit) =>
        float.TryParse(text.Replace(unit, ""), NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? number / 100
            : throw new FormatException($"\"{text}\" is no size; popups have them in %, vw or vh.");
}

public readonly record struct SizeData(SizeLength X, SizeLength Y);

/// <summary>A length: a fraction of the parent element, or pixels; -1 if the page contains no valid value.</summary>
public readonly record struct SizeLength(LengthType Type, float Length)
{
    public static readonly SizeLength Unknown = new(LengthType.Percentage, -1);
}

public enum LengthType { Percentage = 0, Fixed = 1 }
