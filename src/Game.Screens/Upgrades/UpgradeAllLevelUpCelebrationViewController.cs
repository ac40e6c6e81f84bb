using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Protos;

namespace Game.Screens.Upgrades;

/// <summary>Sums up the gains of an animal after a level was bought with all missing upgrades.</summary>
[Screen]
public sealed partial class UpgradeAllLevelUpCelebrationViewController : CelebrationController<UpgradeAllCelebrationView>, IAbout<UpgradeGain>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private UpgradeGain _gain = null!;
    private IReadOnlyList<CeremonyReward>? _items;

    [Bind] public ShownCharacter Animal => field ??= new(_gain.Level.CharId);
    [Bind] public string Level => Localize("level_n", _gain.Level.RootLevel);
    [Bind] public IReadOnlyList<StatGain> Gains => _gain.Gains;

    /// <summary>The upgrades that raise none of the animal's values, without items.</summary>
    [Bind] public IReadOnlyList<UpgradeTreeLevelCellViewModel> Others => [.. _gain.Others.Where(static node => node.Gains.Count == 0 && !node.Config.HasItemAsReward)];

    /// <summary>The items among the rewards, with their tokens. They are drawn at random with the purchase.</summary>
    [Bind] public IReadOnlyList<CeremonyReward> Items => _items ??= new RewardContent(_gain.Rewards.Of(RewardCategory.Item), _gain.Collected.News, Caches).All;

    protected override float Seconds => 5;

    Type IAbout.ModelType => typeof(UpgradeGain);
    void IAbout.Take(object model) => _gain = (UpgradeGain)model;

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        UpgradeSamples.FurnishLeader(account);
        ItemRules.Earn(account, "leaf_cape", "cat", tokens: 30, now: 0);
    }

    [Sample]
    private static UpgradeGain Sample()
    {
        var level = UpgradeSamples.Offer("5.0").Level;
        return new(level, true, level.PriceOfAll, level.Missing, level.GainsOfAll, level.Benefit, level.TokensNeeded)
        {
            Collected = new CollectedRewards([new Reward { Category = RewardCategory.Item, Type = "leaf_cape", TypeOrigin = "locked", Amount = 2, ReceiverChar = "cat" }], RewardsDelta.None),
        };
    }
}

public sealed partial class UpgradeAllCelebrationView : CanvasView;
