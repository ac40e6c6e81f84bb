using Engine.Ui;
using Game.Screens.Characters;

namespace Game.Screens.Upgrades;

/// <summary>A node of the tree: <c>&lt;MiniLevelView level="{this}" onClick="Choose"/&gt;</c>. The style <c>root</c> is for the nodes of whole levels.</summary>
public sealed partial class MiniLevelView : Button
{
    private static readonly Color Pale = new(0.62f, 0.6f, 0.78f, 0.9f);

    [Bind] public partial UpgradeTreeLevelCellViewModel? Level { get; set; }

    [Bind] public Color Tint => Level is { IsLocked: true } ? Pale : Color.White;
}

/// <summary>A button that scrolls to a level: <c>&lt;LevelButtonView level="{this}" onClick="ShowLevel"/&gt;</c>.</summary>
public sealed partial class LevelButtonView : Button
{
    [Bind] public partial UpgradeTreeCellViewModel? Level { get; set; }
}

/// <summary>The card behind the last level: <c>&lt;FinalLevelView final="{this}"/&gt;</c>.</summary>
public sealed partial class FinalLevelView : UiBehaviour
{
    [Bind] public partial FinalLevelViewModel? Final { get; set; }
}

/// <summary>A value with the amount that an upgrade adds: <c>&lt;GainView line="{Line}"/&gt;</c>.</summary>
public sealed partial class GainView : UiBehaviour
{
    [Bind] public partial AttributeLine? Line { get; set; }
}
