using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Game.Platform.Texts;

namespace Game.Screens.Upgrades;

/// <summary>Something that stands on the way of an animal.</summary>
public abstract class TreePart;

/// <summary>A level of an animal, and everything that can be had on it.</summary>
public partial class UpgradeTreeCellViewModel : TreePart
{
    /// <summary>With so many nodes a level needs more room.</summary>
    private const int ManyNodes = 7;

    private const float Length = 1300, GreatLength = 1579;

    [Dependency] private static partial LevelsStyleSheet Tiers { get; }

    private readonly UpgradeTree _tree;

    internal UpgradeTreeCellViewModel(UpgradeTree tree, int level, UpgradeTreeCellViewModel? before)
    {
        (_tree, Level, Before) = (tree, level, before);
        Nodes = [.. tree.Config.GetConfigCharUpgradePerLevel($"{level}.0").Select(config => config.IsRootLevel ? new RootLevelCellViewModel(tree, this, config) : new UpgradeTreeLevelCellViewModel(tree, this, config))];
    }

    public static UpgradeTreeCellViewModel Create(UpgradeTree tree, int level, UpgradeTreeCellViewModel? before) =>
        tree.Config.GetConfigCharUpgradePerLevel($"{level}.0").Count() < ManyNodes ? new UpgradeTreeCellViewModel(tree, level, before) : new GreatLevel(tree, level, before);

    /// <summary>Counted from 1.</summary>
    [Bind] public int Level { get; }

    /// <summary>The level itself, and then what can be had on it.</summary>
    [Bind] public IReadOnlyList<UpgradeTreeLevelCellViewModel> Nodes { get; }

    public UpgradeTreeCellViewModel? Before { get; }

    public float Width => this is GreatLevel ? GreatLength : Length;

    [Bind] public LevelTier Tier => Tiers.Of(Level);

    /// <summary>Levels to which the animal has yet to come stand back.</summary>
    [Bind] public float Opacity => _tree.Character.LevelForUI >= Level ? 1 : 0.6f;

    /// <summary>The player looks at it.</summary>
    [Bind] public bool IsSelected => _tree.Selected == this;

    /// <summary>How much there is to be had, whatever it costs in gold.</summary>
    [Bind] public int ChildrenAvailable => Nodes.Count(static node => node is { IsReached: false, IsUnlocked: true, HasTokens: true });
}

/// <summary>A level with so many nodes that it needs more room.</summary>
public sealed class GreatLevel : UpgradeTreeCellViewModel
{
    internal GreatLevel(UpgradeTree tree, int level, UpgradeTreeCellViewModel? before)
        : base(tree, level, before)
    {
    }
}

/// <summary>What waits behind the last level: it shows how far the animal has come, and breaks free at the end.</summary>
public sealed partial class FinalLevelViewModel(UpgradeTree tree) : TreePart
{
    [Bind] public Sprite? Picture => tree.Pictures.FindPhoto(tree.CharId, (uint)tree.Config.GetSkinIdForChar(tree.CharId));
    [Bind] public string Title => Localize("evolution", tree.Animal.LocalizedName);
    [Bind] public int Reached => tree.Upgrade.GetUpgradeProgress();
    [Bind] public int Total => tree.Config.TotalUpgrades;
    [Bind] public string Rate => string.Create(CultureInfo.InvariantCulture, $"{(float)Reached / Total * 100:0.00}%");

    /// <summary>Who has once come to the end needs no bars any more.</summary>
    [Bind] public bool IsJailed => !tree.Upgrade.HasEverMaxedOut;
}

/// <summary>How the levels from one to the next border look.</summary>
public sealed partial class LevelTier
{
    /// <summary>The last level that looks so.</summary>
    [Field] public int UpTo { get; set; } = int.MaxValue;

    /// <summary>The frame around what can be had.</summary>
    [Field, Bind] public PanelLook Frame { get; set; } = null!;

    [Field, Bind] public Sprite? Crest { get; set; }
}

/// <summary>Bronze, silver and gold: the levels look the more precious the higher they are.</summary>
public sealed partial class LevelsStyleSheet : DataAsset
{
    [Field] public List<LevelTier> Tiers { get; set; } = [];

    public LevelTier Of(int level) => Tiers.First(tier => level <= tier.UpTo);
}
