using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>A step of a ceremony: a reward with its texts and its progress.</summary>
/// <param name="IsNew">Whether the player did not have the animal or item before.</param>
/// <param name="Caches">The account, which already contains the reward.</param>
public sealed partial record CeremonyReward(RewardType Type, Reward Reward, bool IsNew, MetagameCacheCollection Caches)
{
    public const string LeagueBonus = "league_bonus";

    [Dependency] private static partial RewardPictures Pictures { get; }

    /// <summary>Whether the player has just flipped a coin with the reward on its back.</summary>
    public bool IsInCoin { get; set; }

    /// <summary>Index among the rewards that show together.</summary>
    public int Place { get; set; }

    /// <summary>The animal that stands on the stage as a living model; null for other rewards. On a coin this includes animals that get only tokens.</summary>
    [Bind] public CharacterObject? Animal => (Type is RewardType.NewChar or RewardType.NewSkin || (IsInCoin && Type == RewardType.RepeatedChar)) && Pictures.FindCharacter(Reward.Type) is var animal && animal.Exists() ? animal : null;

    /// <summary>The number of tokens, for an animal that shows as a living model.</summary>
    [Bind] public string Count => Type == RewardType.RepeatedChar && Animal.Exists() ? $"x{Reward.Amount}" : "";

    [Bind] public int Skin => Type == RewardType.NewSkin ? (int)Reward.Amount : 0;
    [Bind] public bool HasPicture => !Animal.Exists();

    /// <summary>The reward's name, without the kind of draw that it came from: its result is known now.</summary>
    [Bind] public string Title => RewardView.GetTitle(new Reward(Reward) { TypeOrigin = "" }, Pictures.Characters);

    /// <summary>The text that says what the reward is good for.</summary>
    public string Use => Reward.GetLocalizedTip();

    /// <summary>The line that announces a special reward; empty for everyday ones.</summary>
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

    /// <summary>The line that says until when a pack of cards stays closed; empty for players who have an album, and for other rewards.</summary>
    [Bind]
    public string Note => Type == RewardType.Pack && Caches.Account is { IsCollectionsEnabled: true } account && account.Config.CollectionsConfig.MinLeague is < int.MaxValue and var league && account.Player.Data.League < league
        ? Localize("collections_pack_kept", league)
        : "";

    /// <summary>The reward as its tile shows it. A new animal has no amount.</summary>
    [Bind] public Reward Tile => Type == RewardType.NewChar ? new Reward(Reward) { Amount = 0 } : Reward;

    /// <summary>The tile on the stage. If multipliers have raised the amount, it is counted up beside the tile instead.</summary>
    [Bind] public Reward TileOnStage => HasBoosts ? new Reward(Reward) { Amount = 0 } : Tile;

    /// <summary>The multipliers that have raised the amount, in the order in which they show.</summary>
    public IReadOnlyList<MultiplierMetadata> Boosts => Reward.Metadata?.Multipliers ?? [];

    [Bind] public bool HasBoosts => Boosts.Count > 0;

    /// <summary>The amount without multipliers, and what each multiplier has added to it.</summary>
    [Bind]
    public IReadOnlyList<AmountPart> Parts =>
        HasBoosts ? [new("league_bonus_base", $"{Boosts.Min(static boost => boost.AmountBefore):N0}"), .. Boosts.Select(static boost => new AmountPart(GetNameKey(boost), $"+{boost.AmountAfter - boost.AmountBefore:N0}"))] : [];

    [Bind]
    public MetagameRarityType Rarity => Type switch
    {
        RewardType.NewChar => MetagameRarityType.Legendary,
        RewardType.NewSkin or RewardType.NewSticker or RewardType.PrimalInstinct => MetagameRarityType.Epic,
        _ => RewardPictures.GetRarity(Reward),
    };

    /// <summary>Shows the tokens' progress bar. There is none if the tokens have unlocked the animal or item.</summary>
    [Bind] public bool HasBar => Owned != null && !IsNew;

    [Bind] public int Level => Owned?.LevelForUI ?? 0;
    [Bind] public bool IsFinished => Owned is { ReachedMaxLevel: true };

    /// <summary>The id of the animal that gets the reward; empty for rewards that belong to no animal.</summary>
    public string Receiver => Reward.HasReceiverChar ? Reward.ReceiverChar : Type is RewardType.RepeatedChar or RewardType.NewChar or RewardType.NewSkin or RewardType.Treats ? Reward.Type : "";

    /// <summary>Whether the tokens have raised the level. Only items level up by themselves.</summary>
    public bool IsUpgraded => HasBar && Reward.IsItem && Owned!.CurrentAmountOfTokens < Reward.Amount;

    /// <summary>The won tokens that count for the present level. The others were used up by levels before.</summary>
    public int Won => Owned is { ReachedMaxLevel: false } owned ? Math.Min((int)Reward.Amount, owned.CurrentAmountOfTokens) : 0;

    [Bind] public int Before => (Owned?.CurrentAmountOfTokens ?? 0) - Won;
    [Bind] public int Needed => Owned?.AmountOfTokensToUpgrade ?? 0;

    private IUpgradable? Owned => Caches.InventoryCache.GetUpgradable(Reward);

    /// <summary>The key of a multiplier's name.</summary>
    public static string GetNameKey(MultiplierMetadata boost) => boost.Category.Contains("coinrush", StringComparison.OrdinalIgnoreCase) ? "coinrush" : LeagueBonus;

    private static string Shout(string key) => Localize(key, TextProcessingMode.AllUpperCase);
}

/// <summary>A part of an amount that multipliers have raised, with the key of its name.</summary>
public sealed partial record AmountPart([property: Bind, TextKey] string Key, [property: Bind] string Amount);
