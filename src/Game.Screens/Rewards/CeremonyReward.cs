using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Loadouts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>One moment of a ceremony: a reward, with all that is said about it.</summary>
/// <param name="IsNew">The player did not have it before.</param>
/// <param name="Caches">Have the reward already.</param>
public sealed partial record CeremonyReward(RewardType Type, Reward Reward, bool IsNew, MetagameCacheCollection Caches)
{
    [Dependency] private static partial RewardPictures Pictures { get; }

    /// <summary>The player has just turned over the coin in which it lay.</summary>
    public bool IsInCoin { get; set; }

    /// <summary>Stands on the stage alive; in a coin, also an animal for which there are only tokens.</summary>
    [Bind] public CharacterObject? Animal => (Type is RewardType.NewChar or RewardType.NewSkin || (IsInCoin && Type == RewardType.RepeatedChar)) && Pictures.FindCharacter(Reward.Type) is var animal && animal.Exists() ? animal : null;

    /// <summary>How many tokens an animal brings that stands there alive.</summary>
    [Bind] public string Count => Type == RewardType.RepeatedChar && Animal.Exists() ? $"x{Reward.Amount}" : "";

    [Bind] public string LevelText => IsInCoin && HasBar ? Localize("level_n", Level) : "";

    [Bind] public int Skin => Type == RewardType.NewSkin ? (int)Reward.Amount : 0;
    [Bind] public bool HasPicture => !Animal.Exists();

    /// <summary>What was open before the draw is known now.</summary>
    [Bind] public string Title => RewardView.GetTitle(new Reward(Reward) { TypeOrigin = "" }, Pictures.Characters);

    /// <summary>What it is good for.</summary>
    public string Use => Caches.ItemCache.GetItem(Reward.Type, Reward.ReceiverChar) is { } item
        ? ItemTexts.ItemDescription(Caches.Account.Config.ItemConfig, item.Key, item.Level)
        : Reward.GetLocalizedTip();

    /// <summary>What makes it special; nothing for what comes every day.</summary>
    [Bind]
    public string Caption => Type switch
    {
        RewardType.NewChar => Shout("new_character_unlocked"),
        RewardType.NewSkin => Shout("new_skin_unlocked"),
        RewardType.NewSticker => Shout("new_emote_unlocked"),
        RewardType.PrimalInstinct => Shout("new_instinct_unlocked"),
        RewardType.UnlockedFeature => Shout("new_feature_unlocked"),
        RewardType.Items when IsNew => Shout("new_item_unlocked"),
        _ => "",
    };

    /// <summary>The reward as it is drawn: without an amount where that says nothing.</summary>
    [Bind] public Reward Tile => Type == RewardType.NewChar ? new Reward(Reward) { Amount = 0 } : Reward;

    /// <summary>The same on the stage, where an amount that something has raised is counted beside it.</summary>
    [Bind] public Reward TileOnStage => HasBoosts ? new Reward(Reward) { Amount = 0 } : Tile;

    /// <summary>What has made more of it, one after the other.</summary>
    public IReadOnlyList<MultiplierMetadata> Boosts => Reward.Metadata?.Multipliers ?? [];

    [Bind] public bool HasBoosts => Boosts.Count > 0;

    [Bind]
    public MetagameRarityType Rarity => Type switch
    {
        RewardType.NewChar => MetagameRarityType.Legendary,
        RewardType.NewSkin or RewardType.NewSticker or RewardType.PrimalInstinct => MetagameRarityType.Epic,
        _ => RewardPictures.GetRarity(Reward),
    };

    /// <summary>Tokens fill a bar, but for those that bring somebody new.</summary>
    [Bind] public bool HasBar => Owned != null && !IsNew;

    [Bind] public int Level => Owned?.LevelForUI ?? 0;
    [Bind] public bool IsFinished => Owned is { ReachedMaxLevel: true };

    /// <summary>The animal that gets it; empty for what belongs to none.</summary>
    public string Receiver => Reward.HasReceiverChar ? Reward.ReceiverChar : Type is RewardType.RepeatedChar or RewardType.NewChar or RewardType.NewSkin or RewardType.Treats ? Reward.Type : "";

    /// <summary>It was enough for a level: items rise by themselves, animals can from now on.</summary>
    public bool IsUpgraded =>
        HasBar && Owned is { } owned && (Reward.IsItem ? owned.CurrentAmountOfTokens < Reward.Amount : !owned.ReachedMaxLevel && owned.CurrentAmountOfTokens >= Needed && Before < Needed);

    /// <summary>What the level still takes of what was won; the rest has gone into levels before.</summary>
    public int Won => Owned is { ReachedMaxLevel: false } owned ? Math.Min((int)Reward.Amount, owned.CurrentAmountOfTokens) : 0;

    [Bind] public int Before => (Owned?.CurrentAmountOfTokens ?? 0) - Won;
    [Bind] public int Needed => Owned?.AmountOfTokensToUpgrade ?? 0;

    private IUpgradable? Owned => Caches.InventoryCache.GetUpgradable(Reward);

    private static string Shout(string key) => Localize(key, TextProcessingMode.AllUpperCase);
}
