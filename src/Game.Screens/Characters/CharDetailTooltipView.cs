using Engine.Ui;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>A line of a tooltip: icon, name, value, and the gain of the next upgrade.</summary>
public sealed partial class CharStatAttributeCell : UiBehaviour
{
    [Bind] public partial AttributeLine? Line { get; set; }
}

/// <summary>Explains a number or a skill of an animal, with the parts that it is made of.</summary>
public sealed partial class CharDetailTooltipView : UiBehaviour
{
    [Bind] public partial string Title { get; set; } = "";
    [Bind] public partial string Description { get; set; } = "";
    [Bind] public partial IReadOnlyList<AttributeLine> Lines { get; set; } = [];
    [Bind] public bool HasLines => Lines.Count > 0;

    public static void Explain(RectTransform target, string title, string description, IReadOnlyList<AttributeLine> lines, AnchorType anchor) =>
        TooltipView.Explain<CharDetailTooltipView>(target, tooltip => (tooltip.Title, tooltip.Description, tooltip.Lines) = (title, description, lines), anchor, autoClose: false);
}

/// <summary>
/// A number of an animal. A tap explains its parts: <c>&lt;CharStatsSlotView stat="{Health}"/&gt;</c>.
/// With <c>style="bar"</c> it has a bar, for comparing.
/// </summary>
public sealed partial class CharStatsSlotView : Button
{
    [Bind] public partial CharacterStat? Stat { get; set; }

    /// <summary>The side on which the tooltip appears.</summary>
    [Field] public AnchorType Anchor { get; set; } = AnchorType.Top;

    protected override void Act()
    {
        base.Act();
        if (Stat is { } stat)
            CharDetailTooltipView.Explain(RectTransform, stat.Title, stat.Description, stat.Lines, Anchor);
    }
}

/// <summary>A skill of an animal; a tap explains it: <c>&lt;CharSkillSlotView skill="{this}"/&gt;</c>.</summary>
public sealed partial class CharSkillSlotView : Button
{
    [Bind] public partial CharacterSkill? Skill { get; set; }

    /// <inheritdoc cref="CharStatsSlotView.Anchor"/>
    [Field] public AnchorType Anchor { get; set; } = AnchorType.Top;

    protected override void Act()
    {
        base.Act();
        if (Skill is { } skill)
            CharDetailTooltipView.Explain(RectTransform, skill.Title, skill.Description, skill.Lines, Anchor);
    }
}
