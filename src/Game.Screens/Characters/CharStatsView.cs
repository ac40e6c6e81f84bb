using Engine.Ui;

namespace Game.Screens.Characters;

/// <summary>Who an animal is and how far it is to its next level: <c>&lt;CharStatsView character="{Character}"/&gt;</c>.</summary>
public sealed partial class CharStatsView : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }
}

/// <summary>The title that an animal has earned, around its face: <c>&lt;PrestigeBadge character="{Character}"/&gt;</c>. Nothing without a title.</summary>
public sealed partial class PrestigeBadge : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }
}

/// <summary>How many treats the player has of those that win him an animal: <c>&lt;TreatBar character="{Character}"/&gt;</c>.</summary>
public sealed partial class TreatBar : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }
}
