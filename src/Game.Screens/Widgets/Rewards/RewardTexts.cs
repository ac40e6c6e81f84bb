/*
 * Turns a reward into the localized text that screens show: its name, with or without an amount,
 * its explanation and its caption on a road. The extension members on Reward switch on the
 * category, word the special cases themselves and leave the remaining names to GetCommonName.
 * Explanations that depend on the player's account come first; the others use a key that may have
 * no text, which gives an empty string. Lists of a tier's skins go through the same naming, with a
 * temporary reward made for each skin.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Metagame;
using Game.Platform.Texts;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>The names and descriptions of rewards.</summary>
public static partial class RewardTexts
{
    /// <summary>
    /// Only GetLocalizedTip reads this, for owned animals, random skins and item tokens. It does so
    /// without a null check, while the names need no caches.
    /// </summary>
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// Names a skin that is or was locked. Other skins get their key from GetSkinKey before
    /// GetCommonName is reached.
    /// </summary>
    private const string NewSkin = "skin_offer_tier_0";
    /// <summary>
    /// Names a character reward when no single animal is meant, no configuration is given or the
    /// animal is unknown.
    /// </summary>
    private const string Tokens = "tokens";
    /// <summary>
    /// Serves as the key of the name and, behind "reward_tip_", as part of the key of the
    /// explanation, so a change affects both texts.
    /// </summary>
    private const string SagaMapStars = "saga_map_medals";

    /// <summary>How many lines of skins an explanation has room for.</summary>
    private const int MostSkinLines = 8;

    /// <summary>
    /// The first matching arm of each switch wins, so order matters. In GetLocalizedTip, a specific
    /// skin stands before IsSkin, whose arm lists a whole tier, and an animal that the player lacks
    /// fails the first guard and is explained through TipKey.
    /// </summary>
    extension(Reward reward)
    {
        /// <param name="charConfig">Gives the animals' own names. Without it, they are called tokens.</param>
        public string GetLocalizedName(TextProcessingMode mode = TextProcessingMode.None, CharactersConfigObject? charConfig = null) => reward.Category switch
        {
            RewardCategory.Character => Localize(reward.IsSpecificCharacter && charConfig.Exists() ? charConfig.GetNameKey(reward.Type) : Tokens, mode),
            RewardCategory.Item => Localize(reward.IsRandomReward || reward.IsOrWasLocked ? "new_item2" : $"item_{reward.Type}", mode),
            RewardCategory.Skin when !reward.IsOrWasLocked => Localize(GetSkinKey(reward), mode),
            RewardCategory.PrimalInstinct => Localize("primal_instinct", mode),
            _ => reward.GetCommonName(mode),
        };

        /// <summary>Returns the name beside a number in special offers, which names the kind instead of single items and animals.</summary>
        public string GetLocalizedNameForSpecialOffer() => reward.Category switch
        {
            RewardCategory.Character => Localize(reward.IsOrWasLocked ? "new_char" : "character_tokens"),
            RewardCategory.Item => Localize(reward.TypeOrigin == ProtoRewardExtension.Locked ? "new_item2" : $"item_rarity_{reward.Rarity}"),
            RewardCategory.Skin when !reward.IsOrWasLocked => Localize(GetSkinKey(reward)),
            _ => reward.GetCommonName(TextProcessingMode.None),
        };

        /// <param name="showAmountIfOne">Includes the amount of a currency even if it is 1.</param>
        public string GetLocalizedNameWithAmount(bool showAmountIfOne) =>
            reward.Amount != 1 || reward.IsEnergy || (reward.IsCurrency && showAmountIfOne) ? reward.GetAmountAndName() : reward.GetLocalizedName();

        // Unlike the other overload, this one leaves out the amount 0, and 1 even for energy. The
        // configuration matters only without an amount: one fox can show its own name, but ten
        // show as tokens.
        public string GetLocalizedNameWithAmount(CharactersConfigObject? charConfig) =>
            reward.Amount > 1 ? reward.GetAmountAndName() : reward.GetLocalizedName(charConfig: charConfig);

        /// <returns>The explanation of the reward; empty if there is none. An item that the player has is explained with its present numbers.</returns>
        public string GetLocalizedTip() => reward switch
        {
            { IsSpecificCharacter: true } when Caches.InventoryCache.HasCharacter(reward.Type) => Localize("reward_tip_specific_char", Localize($"character_{reward.Type}", TextProcessingMode.AllLowerCase)),
            { IsSpecificSkin: true } => Localize("reward_tip_specific_skin", Localize($"character_{reward.Type}", TextProcessingMode.AllLowerCase)),
            { IsSkin: true } => DescribeSkins([.. NameSkins(Caches.Account, reward.Rarity, Caches.Clock.Now())]),
            { IsSpecificItemToken: true } when Caches.ItemCache.GetItem(reward.Type, reward.ReceiverChar) is { } item
                => ItemTexts.ItemDescription(Caches.Account.Config.ItemConfig, item.Key, item.Level, new MetagameCharacter(Caches.Account, item.CharKey).Level),
            _ => LocalizationManager.ContainsKey(reward.TipKey) ? Localize(reward.TipKey) : "",
        };

        // GetLocalizedTip checks that the key exists before using it, so a key built from a type
        // or rarity may lack a text. The narrower arms for saga map stars and late chests must
        // precede the shared one. A chest counts as late when a single token for any animal would
        // be replaced by a currency.
        private string TipKey => reward.Category switch
        {
            RewardCategory.Character => reward.IsOrWasLocked || reward.IsSpecificCharacter ? "reward_tip_new_char" : "reward_tip_token",
            RewardCategory.Currency when reward.IsSagaMapStar => $"reward_tip_{SagaMapStars}",
            RewardCategory.Chest when RewardPictures.ForeseeTokens(1).IsCurrency => "reward_tip_chest_late",
            RewardCategory.Chest or RewardCategory.Currency => $"reward_tip_{reward.Type}",
            RewardCategory.Sticker => reward.IsOrWasLocked ? "emote_name_locked" : reward.IsRandomReward ? "emote_name_sticker_random" : "reward_tip_sticker",
            RewardCategory.PrimalInstinct => "chest_info_primal_instinct_tooltip",
            RewardCategory.Item => $"reward_tip_item_rarity_{reward.Rarity}",
            RewardCategory.Seasonal => "event_tickets_tip",
            RewardCategory.Energy => "reward_tip_energy",
            RewardCategory.Pack => "collections_pack_tooltip",
            _ => reward.Type,
        };

        /// <summary>Returns the text below a reward on a road.</summary>
        public string GetRewardRoadDescription() => reward.Category switch
        {
            RewardCategory.Sticker => Localize("emote"),
            RewardCategory.Chest => Localize(LocalizationManager.ContainsKey(reward.Type) ? reward.Type : "get"),
            _ => $"+{reward.Amount}",
        };

        // Uses the name of the kind, so 5 of an item with rarity 2 read the text of
        // "item_rarity_2", not that of the item.
        private string GetAmountAndName() => $"{CurrencyTexts.FormatCurrencyValues(reward.Amount)} {reward.GetLocalizedNameForSpecialOffer()}";

        // The last step of both name methods, so it must not call them back. Packs and cards try
        // their type as a key first and fall back to their rarity.
        private string GetCommonName(TextProcessingMode mode) => reward.Category switch
        {
            RewardCategory.Skin => Localize(NewSkin, mode),
            RewardCategory.Sticker => Localize("emote", mode),
            RewardCategory.Energy => Localize("energy", mode),
            RewardCategory.Treats => Localize("name_treats", mode),
            RewardCategory.Seasonal => LocalizeOr("seasonal_currency_event_default", $"seasonal_currency_{reward.Key}", mode),
            RewardCategory.Pack => LocalizeOr($"pack_rarity_{reward.Rarity}", reward.Type, mode),
            RewardCategory.Card => LocalizeOr($"card_rarity_{reward.Rarity}", reward.Type, mode),
            RewardCategory.Currency when reward.IsSagaMapStar => Localize(SagaMapStars, mode),
            RewardCategory.Chest or RewardCategory.Currency => Localize(reward.Type, mode),
            RewardCategory.BlastPick => Localize("blast_pick", mode),
            _ => Localize(reward.Key, mode),
        };
    }

    /// <summary>Returns the names of all skins that a random one of a tier can be, one in each line.</summary>
    public static string GetAvailableSkinsForRewardAsText(PlayerAccount account, uint tier, long now) => string.Join('\n', NameSkins(account, tier, now));

    /// <summary>
    /// For skins, Amount holds the skin's id instead of a count. Type "cat" with Amount 3 thus
    /// becomes the key "skin_fox_3".
    /// </summary>
    private static IEnumerable<string> NameSkins(PlayerAccount account, uint tier, long now) =>
        RandomRewards.FindSkins(account, tier, now).Select(static skin => new Reward { Category = RewardCategory.Skin, Type = skin.CharId, Amount = skin.SkinId }.GetLocalizedName());

    /// <summary>
    /// Eight names all fit. Of nine, seven show and the last line counts 9 - 8 + 1 = 2 others, so
    /// that line never stands for just one skin.
    /// </summary>
    private static string DescribeSkins(string[] names) => names.Length switch
    {
        0 => Localize("no_skin_reward"),
        <= MostSkinLines => $"{Localize("skin_reward_description")}\n{string.Join('\n', names)}",
        _ => $"{Localize("skin_reward_description")}\n{string.Join('\n', names.Take(MostSkinLines - 1))}\n{Localize("skin_reward_others", names.Length - MostSkinLines + 1)}",
    };

    /// <summary>Returns the key of a skin's name. The fox's skins are named "fox", while its id is the older "cat".</summary>
    private static string GetSkinKey(Reward reward) => $"skin_{(reward.Type == "cat" ? "fox" : reward.Type)}_{reward.Amount}";

    /// <summary>
    /// Returns a key that the caller still has to localize.
    /// </summary>
    private static string GetNameKey(this CharactersConfigObject charConfig, string charId)
    {
        var character = charConfig.CharactersData.Find(known => known.Key == charId);
        return character.Exists() ? character.NameKey : Tokens;
    }

    /// <summary>
    /// The fallback comes before the key here, but after it in the call below. Both are strings, so
    /// the compiler does not notice a swap.
    /// </summary>
    private static string LocalizeOr(string fallback, string key, TextProcessingMode mode) => StringUtils.GetLocalizedStringWithFallbackWithPreprocessing(key, fallback, mode);
}
