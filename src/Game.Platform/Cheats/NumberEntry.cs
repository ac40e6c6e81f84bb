using System.Globalization;

namespace Game.Platform.Cheats;

/// <summary>A number within a range, which can be typed or changed in steps.</summary>
public sealed partial class NumberEntry(string name, Func<decimal> get, Action<decimal> set) : WrittenEntry<decimal>(name, get, set)
{
    private const int StepsInRange = 50;
    private const decimal LongestRange = 1_000_000;

    public decimal Min { get; set; } = decimal.MinValue;
    public decimal Max { get; set; } = decimal.MaxValue;

    /// <summary>The step of one tap; by default a round fraction of the range.</summary>
    public decimal Step { get => field > 0 ? field : field = FindStep(); set; }

    [Handler] public void Increase() => Value = Math.Clamp((Math.Floor(Value / Step) + 1) * Step, Min, Max);
    [Handler] public void Decrease() => Value = Math.Clamp((Math.Ceiling(Value / Step) - 1) * Step, Min, Max);

    protected override string Format(decimal value) => value.ToString("0.####", CultureInfo.InvariantCulture);

    /// <summary>Accepts every number, and limits it to the range.</summary>
    protected override bool TryRead(string text, out decimal value)
    {
        var isNumber = decimal.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
        value = Math.Clamp(value, Min, Max);
        return isNumber;
    }

    private decimal FindStep()
    {
        if (Min < -LongestRange || Max > LongestRange)
            return 1;

        var step = 1m;
        foreach (var factor in (ReadOnlySpan<int>)[5, 2, 5, 2, 5, 2, 5, 2])
        {
            if (step * factor * StepsInRange > Max - Min)
                break;

            step *= factor;
        }

        return step;
    }
}
