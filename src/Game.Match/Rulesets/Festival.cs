namespace Game.Match.Rulesets;

/// <summary>Some days of each year on which a game mode is played by another ruleset.</summary>
public sealed partial class Festival
{
    /// <summary>The game mode whose ruleset is replaced.</summary>
    [Field] public string Mode { get; set; } = "";

    /// <summary>The ruleset on these days.</summary>
    [Field] public RulesetData? Ruleset { get; set; }

    /// <summary>The first day of the festival.</summary>
    [Field] public MonthAndDay From { get; set; }

    /// <summary>The last day of the festival, which may lie in the next year.</summary>
    [Field] public MonthAndDay To { get; set; }

    public bool IsOn(DateTime date)
    {
        var day = new MonthAndDay(date.Month, date.Day);
        var (hasBegun, isLeft) = (From.CompareTo(day) <= 0, day.CompareTo(To) <= 0);
        return From.CompareTo(To) <= 0 ? hasBegun && isLeft : hasBegun || isLeft;
    }
}
