using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Game.Platform.Texts;

namespace Game.Screens.Upgrades;

/// <summary>A part of an animal's tree.</summary>
public abstract class TreePart;

/// <summary>A level of an animal, with its upgrades.</summary>
public partial class UpgradeTreeCellViewModel : TreePart
{
    /// <summary>The number of nodes from which a level is drawn wider.</summary>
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

    /// <summary>The level's number, counted from 1.</summary>
    [Bind] public int Level { get; }

    /// <summary>The level's own node, then its upgrades.</summary>
    [Bind] public IReadOnlyList<UpgradeTreeLevelCellViewModel> Nodes { get; }

    public UpgradeTreeCellViewModel? Before { get; }

    public float Width => this is GreatLevel ? GreatLength : Length;

    [Bind] public LevelTier Tier => Tiers.Of(Level);

    /// <summary>Opacity of the level. Levels that the animal has not reached are pale.</summary>
    [Bind] public float Opacity => _tree.Character.LevelForUI >= Level ? 1 : 0.6f;

    /// <summary>Whether the level is in the middle of the screen.</summary>
    [Bind] public bool IsSelected => _tree.Selected == this;

    /// <summary>The number of upgrades that can be bought, no matter how much gold the player has.</summary>
    [Bind] public int ChildrenAvailable => Nodes.Count(static node => node is { IsReached: false, IsUnlocked: true, HasTokens: true });
}

/// <summary>A level that is drawn wider, because it has many nodes.</summary>
public sealed class GreatLevel : UpgradeTreeCellViewModel
{
    internal GreatLevel(UpgradeTree tree, int level, UpgradeTreeCellViewModel? before)
        : base(tree, level, before)
    {
    }
}

/// <summary>The card behind the last level. It shows the animal's progress, and the animal breaks out of its cage at the end.</summary>
public sealed partial class FinalLevelViewModel(UpgradeTree tree) : TreePart
{
    [Bind] public Sprite? Picture => tree.Pictures.FindPhoto(tree.CharId, (uint)tree.Config.GetSkinIdForChar(tree.CharId));
    [Bind] public string Title => Localize("evolution", tree.Animal.LocalizedName);
    [Bind] public int Reached => tree.Upgrade.GetUpgradeProgress();
    [Bind] public int Total => tree.Config.TotalUpgrades;
    [Bind] public string Rate => string.Create(CultureInfo.InvariantCulture, $"{(float)Reached / Total * 100:0.00}%");

    /// <summary>Whether the cage is visible. It is gone for good once the animal has had all upgrades.</summary>
    [Bind] public bool IsJailed => !tree.Upgrade.HasEverMaxedOut;
}

/// <summary>The looks of a range of levels.</summary>
public sealed partial class LevelTier
{
    /// <summary>The last level of the range.</summary>
    [Field] public int UpTo { get; set; } = int.MaxValue;

    /// <summary>The frame around the upgrades.</summary>
    [Field, Bind] public PanelLook Frame { get; set; } = null!;

    [Field, Bind] public Sprite? Crest { get; set; }
}

/// <summary>The looks of all levels: bronze, silver and gold.</summary>
public sealed partial class LevelsStyleSheet : DataAsset
{
    [Field] public List<LevelTier> Tiers { get; set; } = [];

    public LevelTier Of(int level) => Tiers.First(tier => level <= tier.UpTo);
}
