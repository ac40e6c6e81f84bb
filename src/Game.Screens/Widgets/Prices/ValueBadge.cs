using System.Globalization;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Shows how many times its price an offer is worth: <c>&lt;ValueBadge value="3"/&gt;</c>.</summary>
public sealed partial class ValueBadge : UiBehaviour
{
    [Bind] public partial float Value { get; set; }

    /// <summary>Whether the value is a discount in percent instead.</summary>
    [Bind] public partial bool IsPercent { get; set; }

    [Bind] public string Label => IsPercent ? $"{Number}%" : $"X{Number}";

    private string Number => Value.ToString("0.##", CultureInfo.InvariantCulture);
}
