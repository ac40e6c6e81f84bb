using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Shop;
using Protos;

namespace Game.Account.Chests;

/// <summary>The possible contents of a chest for one player. Probabilities are from 0 to 1.</summary>
public sealed class ChestPopupInfo
{
    /// <summary>The number of the rarity "unique" in rewards.</summary>
    private const int HighestRewardRarity = 4;

    private readonly ConfigChestType _config;
    private readonly GambleChest? _gamble;

    internal ChestPopupInfo(PlayerAccount account, string type, ConfigChestType config, int league, bool isScaled, long now, ChestType origin)
    {
        var multiplier = account.Config.LeagueConfig.GetLeagueMultiplier(Math.Max(1, league));
        string[] characters = [.. account.Inventory.Data.Characters.Where(static character => character.IsUnlocked).Select(static character => character.Id)];
        var owned = characters.Length;
        (_config, _gamble, League) = (config, account.Config.ChestConfig.GetGambleChestSpec(type, league), league);
        Multiplier = PromotionRules.GetCoinRushMultiplier(account, now, origin);
        Coins = isScaled && config.SoftEU21 != null ? ChestCurrencyAmount.Scaled(config.SoftEU21, multiplier, Multiplier) : ChestCurrencyAmount.ByLeague(config.Soft, league, Multiplier);
        Gems = isScaled && config.HardEU21 != null ? ChestCurrencyAmount.Scaled(config.HardEU21, multiplier, 1) : ChestCurrencyAmount.ByLeague(config.Hard, league, 1);
        NewCharChance = config.GetNewCharChance(owned);
        HasAllCharacters = CharacterRules.HasAll(account);
        PrimalInstinctChance = Array.TrueForAll(characters, charId => CharacterRules.HasPrimalInstinct(account, charId, CharacterRules.GetPrimalInstinct(charId))) ? 0 : config.PrimalInstinctChance;
        ItemChances = [.. config.ItemChances.Select(chance => new ChestItemInfo(chance.CommonChance, chance.RareChance, chance.EpicChance, chance.UniqueChance, owned))];
        CharAmount = config.CharTokens(account.IsEconomyGroupOne, league, owned);
        CharChance = CharAmount == 0 ? 0 : account.IsEconomyGroupOne && config.CharTokensByLeague.Count > 0 ? MathF.Max(0, 1 - ChestItemInfo.All.Sum(GetUncertainChance)) : 1;
    }

    /// <summary>The factor by which a promotion increases the gold.</summary>
    public float Multiplier { get; }

    public int League { get; }
    public ChestCurrencyAmount Coins { get; private set; }
    public ChestCurrencyAmount Gems { get; }

    /// <summary>The number of tokens for one of the player's characters.</summary>
    public int CharAmount { get; private set; }

    /// <summary>The probability of these tokens. In some A/B groups, a chest holds either tokens or an item.</summary>
    public float CharChance { get; private set; }

    /// <summary>The probability of a new character; negative if there can be none.</summary>
    public float NewCharChance { get; }

    public bool HasAllCharacters { get; }
    public IReadOnlyList<ChestItemInfo> ItemChances { get; private set; }

    /// <summary>The probability of a primal instinct; 0 if all the player's characters have theirs.</summary>
    public float PrimalInstinctChance { get; }

    public bool HasToken => CharAmount > 0;

    /// <summary>The most items that the chest can hold. It is not rounded, since players would wait in vain for the others.</summary>
    public int MaxTotalItemAmount => ItemChances.Sum(static items => items.Amount);

    /// <summary>The rarity of the guaranteed items, if they can have only one.</summary>
    public MetagameRarityType GuaranteedItem => FirstOf(ItemChances.FirstOrDefault(static items => items is { IsGuaranteed: true, Rarities.Count: 1 })?.Rarities);

    /// <summary>The possible rarities of each group of guaranteed items that can have several.</summary>
    public IReadOnlyList<IReadOnlyList<MetagameRarityType>> ItemChancesRarities => field ??= [.. ItemChances.Where(static items => items is { IsGuaranteed: true, Rarities.Count: > 1 }).Select(static items => items.Rarities)];

    public MetagameRarityType BestGuaranteedItem => ItemChancesRarities.FirstOrDefault()?[^1] ?? MetagameRarityType.None;

    /// <summary>The probability that at least one item is unique; null if none of the guaranteed ones can be.</summary>
    public float? ChanceOfAtLeastOneUnique => BestGuaranteedItem == MetagameRarityType.Unique ? GetItemRate(MetagameRarityType.Unique) : null;

    /// <summary>The contents as they are worth to the player: tokens that the
    /// player cannot use are replaced by the gold that comes instead.</summary>
    public ChestPopupInfo Foresee(PlayerAccount account, long now)
    {
        var foreseen = (ChestPopupInfo)MemberwiseClone();
        if (CharAmount > 0 && FindGold(RewardCategory.Character, CharAmount) is > 0 and var gold)
            (foreseen.Coins, foreseen.CharAmount, foreseen.CharChance) = (Coins.Add(CharChance >= 1 ? gold : 0, gold), 0, 0);

        var kept = new List<ChestItemInfo>();
        foreach (var items in ItemChances)
        {
            var worths = items.Rarities.Select(rarity => FindGold(RewardCategory.Item, items.Amount, rarity)).ToArray();
            if (items.Amount == 0 || worths is [] || worths.Contains(0))
                kept.Add(items);
            else
                foreseen.Coins = foreseen.Coins.Add(items.MakeRoomFor(NewCharChance).IsGuaranteed ? worths.Min() : 0, worths.Max());
        }

        foreseen.ItemChances = kept;
        return foreseen;

        int FindGold(RewardCategory category, int amount, MetagameRarityType rarity = MetagameRarityType.None) =>
            RandomRewards.Foresee(account, Describe(category, ProtoRewardExtension.Unlocked, amount, rarity), now) is { IsCurrency: true } gold ? (int)gold.Amount : 0;
    }

    /// <summary>How likely the chest holds each kind of content.</summary>
    public ChestDropRatePercentage GetDropRate() => new(
        Coins.Chance,
        Gems.Chance,
        CharChance,
        GetItemRate(MetagameRarityType.Common),
        GetItemRate(MetagameRarityType.Rare),
        GetItemRate(MetagameRarityType.Epic),
        GetItemRate(MetagameRarityType.Unique),
        MathF.Max(0, NewCharChance),
        PrimalInstinctChance);

    /// <summary>Draws the contents of a chest. Rewards may still leave open which character or item they are.</summary>
    public List<Reward> Draw(Random random)
    {
        if (_gamble is { RewardsPool.Count: > 0 })
            return [DrawOne(_gamble.RewardsPool, random)];

        var rewards = new List<Reward>();
        Add(RewardCategory.Currency, "soft", Coins.Draw(random));
        if (rewards is [var coins])
            coins.Metadata = DescribeBoosts((int)coins.Amount);

        Add(RewardCategory.Currency, "hard", Gems.Draw(random));
        Add(RewardCategory.Character, ProtoRewardExtension.Unlocked, random.NextSingle() < CharChance ? CharAmount : 0);
        Add(RewardCategory.Character, ProtoRewardExtension.Locked, random.NextSingle() < NewCharChance ? 1 : 0);
        Add(RewardCategory.PrimalInstinct, ProtoRewardExtension.Locked, random.NextSingle() < PrimalInstinctChance ? 1 : 0);
        foreach (var items in ItemChances.Select(items => items.MakeRoomFor(NewCharChance)))
        {
            // All items of one rarity become tokens of the same item. Otherwise the player would have to tap through dozens of rewards.
            foreach (var rarity in Enumerable.Range(0, items.Amount).Select(_ => items.Draw(random)).GroupBy(static rarity => rarity).OrderBy(static rarity => rarity.Key))
                Add(RewardCategory.Item, random.Next(2) == 0 ? ProtoRewardExtension.Locked : ProtoRewardExtension.PreferUnlocked, rarity.Key == MetagameRarityType.None ? 0 : rarity.Count(), rarity.Key);
        }

        rewards.AddRange(_config.RewardPools.Where(static pool => pool.Pool.Count > 0).Select(pool => DrawOne(pool.Pool, random)));
        return rewards;

        void Add(RewardCategory category, string type, int amount, MetagameRarityType rarity = MetagameRarityType.None)
        {
            if (amount > 0)
                rewards.Add(Describe(category, type, amount, rarity));
        }
    }

    private static Reward Describe(RewardCategory category, string type, int amount, MetagameRarityType rarity) =>
        new() { Category = category, Type = type, Amount = (uint)amount, Rarity = (uint)Math.Min((int)rarity, HighestRewardRarity) };

    /// <summary>Describes how the league and a promotion have multiplied the gold, for the client's display.</summary>
    private RewardMetadata? DescribeBoosts(int amount)
    {
        var league = Coins.LeagueMultiplier > 0 ? Coins.LeagueMultiplier : 1;
        var boosts = new RewardMetadata();
        var before = (int)MathF.Round(amount / (league * Multiplier));
        foreach (var (category, multiplier) in ((string, float)[])[("chestleague", league), ("coinrush", Multiplier)])
        {
            if (multiplier <= 1)
                continue;

            var after = category == "coinrush" || Multiplier <= 1 ? amount : (int)MathF.Round(before * multiplier);
            boosts.Multipliers.Add(new MultiplierMetadata { Category = category, AmountBefore = (uint)before, AmountAfter = (uint)after, Multiplier = multiplier });
            before = after;
        }

        return boosts.Multipliers.Count > 0 ? boosts : null;
    }

    private static MetagameRarityType FirstOf(IReadOnlyList<MetagameRarityType>? rarities) => rarities is [var first, ..] ? first : MetagameRarityType.None;

    /// <summary>The probability of at least one item of a rarity.</summary>
    private float GetItemRate(MetagameRarityType rarity) =>
        1 - ItemChances.Aggregate(1f, (none, items) => none * MathF.Pow(1 - items.MakeRoomFor(NewCharChance).GetChance(rarity), items.Amount));

    /// <summary>The best probability with which a single item has a rarity that it is not certain to have.</summary>
    private float GetUncertainChance(MetagameRarityType rarity) =>
        ItemChances.Where(items => items.GetChance(rarity) < 1).Select(items => items.MakeRoomFor(NewCharChance).GetChance(rarity)).DefaultIfEmpty().Max();

    private Reward DrawOne(IReadOnlyList<GambleReward> pool, Random random)
    {
        var roll = random.NextSingle() * pool.Sum(entry => entry.GetChance(League));
        var drawn = pool.FirstOrDefault(entry => (roll -= entry.GetChance(League)) < 0) ?? pool[^1];
        return drawn.GetReward(HasAllCharacters).Clone();
    }
}
