using Engine.Ui;

namespace Game.Screens.Characters;

/// <summary>The name of an animal and its progress to the next level: <c>&lt;CharStatsView character="{Character}"/&gt;</c>.</summary>
public sealed partial class CharStatsView : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }
}

/// <summary>
/// The prestige title of an animal, as a frame around its face: <c>&lt;PrestigeBadge character="{Character}"/&gt;</c>. Empty without a title.
/// </summary>
public sealed partial class PrestigeBadge : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }
}

/// <summary>The number of treats that the player has collected to unlock an animal: <c>&lt;TreatBar character="{Character}"/&gt;</c>.</summary>
public sealed partial class TreatBar : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }
}
