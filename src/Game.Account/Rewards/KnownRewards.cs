using System.Globalization;
using Engine;
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Subscriptions;
using Protos;

namespace Game.Account.Rewards;

/// <summary>The catalogue of all valid rewards. It finds mistakes in edited rewards before players get nothing.</summary>
/// <param name="eventCurrency">The name of the live events' currency.</param>
/// <param name="packs">The ids of the card packs.</param>
public sealed class KnownRewards(ConfigGameInfo config, string eventCurrency, IEnumerable<long> packs)
{
    /// <summary>On an animal's mastery road, stands for one of the animal's own stickers.</summary>
    private const string MasterySticker = "mastery_sticker";

    private static readonly string[] Draws = [ProtoRewardExtension.Locked, ProtoRewardExtension.Unlocked, ProtoRewardExtension.PreferUnlocked];

    /// <summary>The valid types by category. An empty type means that a shop or a live event chooses it.</summary>
    private readonly Dictionary<RewardCategory, string[]> _types = new()
    {
        [RewardCategory.Character] = [.. config.ConfigChars.Select(static animal => animal.Id), .. Draws, ""],
        [RewardCategory.Treats] = [.. config.ConfigChars.Select(static animal => animal.Id), .. Draws],
        [RewardCategory.Skin] = [.. config.ConfigChars.Select(static animal => animal.Id), .. Draws],
        [RewardCategory.PrimalInstinct] = [.. config.ConfigChars.Select(static animal => CharacterRules.GetPrimalInstinct(animal.Id)), .. Draws],
        [RewardCategory.Chest] = [.. config.ConfigChest?.Groups.Values.SelectMany(static group => group.Types_.Keys) ?? [], .. config.ConfigChest?.ConfigGambleChests.SelectMany(static league => league.GambleChests.Keys) ?? []],
        [RewardCategory.Item] = [.. config.ConfigItems?.Items.Select(static item => item.Key) ?? [], .. Draws],
        [RewardCategory.Sticker] = [.. config.ConfigSticker?.Stickers.Select(static sticker => sticker.Key) ?? [], .. Draws, MasterySticker],
        [RewardCategory.Currency] = ["soft", "hard"],
        [RewardCategory.CurrencyBoost] = ["soft"],
        [RewardCategory.Seasonal] = [eventCurrency, ""],
        [RewardCategory.Subscription] = [.. SubscriptionRules.Durations],
        [RewardCategory.UnlockFeature] = [.. config.ConfigTrophyRoad?.Features.Select(static feature => feature.Type) ?? []],
        [RewardCategory.Pack] = [.. packs.Select(static id => id.ToString(CultureInfo.InvariantCulture))],
    };

    /// <summary>Finds mistakes in the meaning of a reward.</summary>
    public IEnumerable<EditedMistake> Check(Reward reward)
    {
        // Without a category, a reward is a character.
        if (reward.Category == RewardCategory.Character && !_types[RewardCategory.Character].Contains(reward.Type) && FindCategory(reward.Type) is { } meant)
            yield return new EditedMistake(Reward.TypeFieldNumber, $"there is no character \"{reward.Type}\"; it needs \"category\": \"{NameOf(meant)}\".");
        else if (_types.TryGetValue(reward.Category, out var types) && !types.Contains(reward.Type))
            yield return EditedMistake.Unknown(Reward.TypeFieldNumber, NameOf(reward.Category), reward.Type, types);
        else if (reward.Amount == 0 && reward.Category is not (RewardCategory.Skin or RewardCategory.Sticker or RewardCategory.PrimalInstinct or RewardCategory.Subscription or RewardCategory.UnlockFeature or RewardCategory.PrestigeBadge or RewardCategory.Empty))
            yield return new EditedMistake(Reward.AmountFieldNumber, $"a {NameOf(reward.Category)} without an amount is nothing.");
        else if (reward is { IsSpecificSkin: true } && config.ConfigChars.First(animal => animal.Id == reward.Type).Skins.All(skin => skin.Id != reward.Amount))
            yield return new EditedMistake(Reward.AmountFieldNumber, $"{reward.Type} has no skin {reward.Amount}.");
        else if (reward is { IsItem: true, IsRandomReward: true } && config.ConfigItems.Items.All(item => item.Rarity != reward.Rarity))
            yield return new EditedMistake(Reward.RarityFieldNumber, $"there are no items of the \"rarity\" {reward.Rarity}.");
    }

    /// <summary>Finds mistakes in a reward that is given alone, without a purchase or rank. Some categories are not possible then.</summary>
    public IEnumerable<EditedMistake> CheckPresent(Reward reward) =>
        reward is { Category: RewardCategory.Subscription or RewardCategory.CurrencyBoost or RewardCategory.PrestigeBadge or RewardCategory.PrestigePedestal or RewardCategory.PrestigePreMatchPin or RewardCategory.PrestigePortrait or RewardCategory.Bomb or RewardCategory.Card or RewardCategory.Empty } or { IsSticker: true, Type: MasterySticker }
            ? [new EditedMistake(Reward.CategoryFieldNumber, $"nobody can be given a {NameOf(reward.Category)} like this.")]
            : reward is { Category: RewardCategory.Character or RewardCategory.Seasonal, Type: "" }
                ? [new EditedMistake(Reward.TypeFieldNumber, $"a {NameOf(reward.Category)} without a type is nothing.")]
                : Check(reward);

    /// <summary>The category that has a type; null if none has it.</summary>
    private RewardCategory? FindCategory(string type) => _types.FirstOrDefault(known => known.Value.Contains(type)) is { Value: not null } found ? found.Key : null;

    private static string NameOf(RewardCategory category) => RewardReflection.Descriptor.EnumTypes[0].FindValueByNumber((int)category).Name;
}
