using System.Globalization;

namespace Game.Account.RemoteActions;

/// <summary>A value in a criterion: a truth value, a number, a text, or nothing.</summary>
public sealed class CriteriaField
{
    public static readonly CriteriaField None = new((object?)null);

    /// <param name="text">Converted to a truth value or a number if it can be parsed as such.</param>
    public CriteriaField(string? text) => Value = Read(text);

    public CriteriaField(double number) => Value = number;

    public CriteriaField(bool truth) => Value = truth;

    private CriteriaField(object? value) => Value = value;

    /// <summary>A <see cref="bool"/>, a <see cref="double"/>, a <see cref="string"/>, or null.</summary>
    public object? Value { get; }

    /// <summary>Creates a text that is never converted, for instance for players' names.</summary>
    public static CriteriaField OfText(string text) => new((object)text);

    /// <summary>Compares two values. Negative, 0 or positive, as in <see cref="IComparable"/>; null if they cannot be compared.</summary>
    public int? CompareTo(CriteriaField other) => (Value, other.Value) switch
    {
        (null, _) => null,
        (_, null) => 1,
        (bool truth, bool against) => truth.CompareTo(against),
        (double number, double against) => number.CompareTo(against),
        (string text, string against) => string.CompareOrdinal(text, against),
        _ => null,
    };

    public override string ToString() => Convert.ToString(Value, CultureInfo.InvariantCulture) ?? "";

    private static object? Read(string? text)
    {
        if (bool.TryParse(text, out var truth))
            return truth;

        return double.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out var number) ? number : text;
    }
}
