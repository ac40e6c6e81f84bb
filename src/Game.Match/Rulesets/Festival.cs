using System.Globalization;

namespace Game.Match.Rulesets;

/// <summary>Some days of each year on which a kind of match is played by another ruleset.</summary>
public sealed partial class Festival
{
    private const string Day = "MM-dd";

    /// <summary>The kind of match that celebrates.</summary>
    [Field] public string Mode { get; set; } = "";

    /// <summary>By which it is played meanwhile.</summary>
    [Field] public RulesetData? Ruleset { get; set; }

    /// <summary>The first day, as "12-29".</summary>
    [Field] public string From { get; set; } = "";

    /// <summary>The last one, which may lie in the next year.</summary>
    [Field] public string To { get; set; } = "";

    public bool IsOn(DateTime date)
    {
        var day = date.ToString(Day, CultureInfo.InvariantCulture);
        var (hasBegun, isLeft) = (string.CompareOrdinal(From, day) <= 0, string.CompareOrdinal(day, To) <= 0);
        return string.CompareOrdinal(From, To) <= 0 ? hasBegun && isLeft : hasBegun || isLeft;
    }
}
