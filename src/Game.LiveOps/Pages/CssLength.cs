/*
 * Parses a length such as "12px" into a number and a unit, and finds such lengths inside longer
 * values. CssBoxProperties uses FindAll to pick out font sizes and corner radii, then converts ems
 * to points and stores the result as text. Malformed input sets HasError instead of throwing, so
 * check it before using the number.
 */
using System.Globalization;

namespace Game.LiveOps.Pages;

/// <summary>A length with its unit. Does not support the screen units "vh" and "vw".</summary>
public readonly record struct CssLength
{
    /// <summary>
    /// The position of each unit is the numeric value of its CssUnit, so both lists must change
    /// together.
    /// </summary>
    private static readonly string[] Units = ["", "em", "px", "ex", "in", "cm", "mm", "pt", "pc"];

    private CssLength(double number, CssUnit unit) => (Number, Unit) = (number, unit);

    public CssLength(string length)
    {
        if (length is "" or "0")
            return;

        if (length.EndsWith('%'))
        {
            IsPercentage = true;
            Number = CssValueParser.ParseNumber(length, 1);
            return;
        }

        // At least one character must precede the two letters of the unit. A missing or unknown
        // unit becomes None and thus an error, so "12" fails while "0" was accepted above.
        Unit = length.Length > 2 ? (CssUnit)Math.Max(Array.IndexOf(Units, length[^2..]), 0) : CssUnit.None;
        if (Unit != CssUnit.None && CssValueParser.TryParse(length.AsSpan(0, length.Length - 2), out var number))
            Number = number;
        else
            HasError = true;
    }

    /// <summary>The number in front of the unit. A percentage is stored as a fraction.</summary>
    public double Number { get; }

    public CssUnit Unit { get; }
    public bool IsPercentage { get; }
    public bool HasError { get; }

    public CssLength ConvertEmToPoints(double emSize)
    {
        if (Unit != CssUnit.Ems)
            throw new InvalidOperationException(HasError ? "Invalid length" : "Length is not in ems");

        // With a size of 11, "0.75em" is 8.25 and becomes 8.3pt.
        return new CssLength(Math.Round((float)(Number * emSize), 1, MidpointRounding.AwayFromZero), CssUnit.Points);
    }

    /// <summary>Finds all lengths in a value, such as "12px" in "bold 12px".</summary>
    internal static List<string> FindAll(string value)
    {
        var lengths = new List<string>();
        for (var at = 0; at < value.Length; at++)
        {
            if (!IsPartOfNumber(value[at]))
                continue;

            var start = at;
            while (at < value.Length && IsPartOfNumber(value[at]))
                at++;

            if (at + 2 > value.Length || Array.IndexOf(Units, value.Substring(at, 2).ToLowerInvariant()) < 1 || value[at - 1] == '.')
                continue;

            // In "1.2.3px", the length is "2.3px".
            var point = value.LastIndexOf('.', at - 1, at - start);
            if (point > start)
                start = value.LastIndexOf('.', point - 1, point - start) + 1 is var next and > 0 ? next : start;

            lengths.Add(value.Substring(start, at + 2 - start));
            // Together with the step of the loop, this skips both letters of the unit.
            at++;
        }

        return lengths;
    }

    public override string ToString()
    {
        var number = Number.ToString(CultureInfo.InvariantCulture);
        return HasError ? "" : IsPercentage ? $"{number}%" : number + Units[(int)Unit];
    }

    private static bool IsPartOfNumber(char letter) => letter is '.' or >= '0' and <= '9';
}

public enum CssUnit
{
    None,
    Ems,
    Pixels,
    Ex,
    Inches,
    Centimeters,
    Milimeters,
    Points,
    Picas,
}
