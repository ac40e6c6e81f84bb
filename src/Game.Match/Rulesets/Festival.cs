namespace Game.Match.Rulesets;

/// <summary>Some days of each year on which a kind of match is played by another ruleset.</summary>
public sealed partial class Festival
{
    /// <summary>The kind of match that celebrates.</summary>
    [Field] public string Mode { get; set; } = "";

    /// <summary>By which it is played meanwhile.</summary>
    [Field] public RulesetData? Ruleset { get; set; }

    /// <summary>The first day.</summary>
    [Field] public MonthAndDay From { get; set; }

    /// <summary>The last one, which may lie in the next year.</summary>
    [Field] public MonthAndDay To { get; set; }

    public bool IsOn(DateTime date)
    {
        var day = new MonthAndDay(date.Month, date.Day);
        var (hasBegun, isLeft) = (From.CompareTo(day) <= 0, day.CompareTo(To) <= 0);
        return From.CompareTo(To) <= 0 ? hasBegun && isLeft : hasBegun || isLeft;
    }
}
