using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Platform.Texts;

namespace Game.Metagame.Chests;

/// <summary>Tells players what a chest can hold, and how likely that is.</summary>
public static class ChestTexts
{
    private const float Negligible = 0.001f;
    private const int Percent = 100;

    extension(ChestPopupInfo info)
    {
        public string CoinsRange => WriteRange(info.Coins.Min, info.Coins.Max);
        public string GemsRange => WriteRange(info.Gems.Min, info.Gems.Max);

        /// <summary>All odds in one line.</summary>
        public string DropRateText
        {
            get
            {
                var rate = info.GetDropRate(includeCertainties: false);
                (string Key, float Chance)[] odds =
                [
                    (KeyOf(MetagameRarityType.Common), rate.CommonItem),
                    (KeyOf(MetagameRarityType.Rare), rate.RareItem),
                    (KeyOf(MetagameRarityType.Epic), rate.EpicItem),
                    (KeyOf(MetagameRarityType.Unique), rate.UniqueItem),
                    ("new_animal", rate.NewAnimal),
                    ("primal_instinct", rate.PrimalInstinct),
                ];
                return string.Join(" | ", odds.Where(static entry => entry.Chance > Negligible).Select(static entry => WriteChance(entry.Key, entry.Chance, 2)));
            }
        }

        /// <summary>The tokens of a character, and how likely they are.</summary>
        public (string Amount, string Chance) GetTokenChanceAmountAndDropRate() =>
        (
            Shout(info.CharAmount == 1 ? "chest_character_tokens_singular" : "chest_character_tokens_amount", info.CharAmount),
            WriteChance("chest_chance_info_animal_tokens", info.CharChance, 2)
        );

        /// <summary>The items that come for certain but may have several rarities, with the first two of these.</summary>
        public (string Amount, IReadOnlyList<string> Chances, IReadOnlyList<MetagameRarityType> Rarities) GetItemsChance()
        {
            if (info.FindMixedItems() is not { } items)
                return ("", [], []);

            var amount = items.MinAmount != items.MaxAmount
                ? Shout("chest_amount_item_rarities_range", items.MinAmount, items.MaxAmount)
                : Shout(items.MaxAmount == 1 ? "chest_amount_item_rarities_singular" : "chest_amount_item_rarities", items.MaxAmount);
            return (amount, [.. items.GetDropRates().Take(2)], [.. items.Rarities.Take(2)]);
        }

        /// <summary>The number of those items.</summary>
        public string GetShortItemsChanceRange() => info.FindMixedItems() is { } items ? WriteRange(items.MinAmount, items.MaxAmount) : "";

        public string GetPrimalInstinctChance() => WriteChance("primal_instinct", info.PrimalInstinctChance, 2, "\n");

        /// <summary>How likely a new character is or, when none can come, why.</summary>
        public (string Text, bool HasChance) GetCharacterChance() => info.NewCharChance > 0
            ? (WriteChance("new_char", info.NewCharChance, 2, "\n"), true)
            : (LocalizationManager.GetLocalizedString(info.HasAllCharacters ? "coming_soon_characters" : "more_characters_on_leagues"), false);

        /// <summary>The items that may come or not.</summary>
        public (string Amount, string Chance, MetagameRarityType Rarity) GetItemChance() => info.OptionalItemChance is { } items
            ? (Shout(items.MaxAmount == 1 ? "chest_1_item_possible" : "chest_up_to_items_possible", items.MaxAmount), items.GetDropRates().FirstOrDefault(""), info.OptionalItemRarity)
            : ("", "", MetagameRarityType.None);

        /// <summary>The items in whose place a new character may come.</summary>
        public (string Amount, string Chance, MetagameRarityType Rarity) GetItemBesideCharacter()
        {
            if (info.GuaranteedItemChance is not { } items)
                return ("", "", MetagameRarityType.None);

            var rarity = items.Rarities[0];
            return (LocalizationManager.GetLocalizedString(items.MaxAmount == 1 ? "x_item" : "x_items", items.MaxAmount), WritePercent(items.MakeRoomFor(info.NewCharChance).GetChance(rarity), 1), rarity);
        }

        /// <summary>None when no item can be unique.</summary>
        public string? GetChanceOfAtleastOneUnique() =>
            info.ChanceOfAtLeastOneUnique is { } chance ? LocalizationManager.GetLocalizedString("x_chance_of_at_least_one_unique", (int)(chance * Percent)) : null;

        private ChestItemInfo? FindMixedItems() => info.ItemChances.FirstOrDefault(static items => items is { IsGuaranteed: true, IsGuaranteedRarity: false });
    }

    /// <summary>How likely each rarity is that the items can have.</summary>
    public static IReadOnlyList<string> GetDropRates(this ChestItemInfo items) => [.. items.Rarities.Select(rarity => WriteChance(KeyOf(rarity), items.GetChance(rarity), 0))];

    private static string KeyOf(MetagameRarityType rarity) => $"chest_chance_info_{rarity}_items".ToLowerInvariant();

    private static string WriteRange(int min, int max) => min == max ? ValueTexts.Write(min, null, Localization.Culture) : $"{ValueTexts.Write(min, null, Localization.Culture)}-{ValueTexts.Write(max, null, Localization.Culture)}";

    private static string WriteChance(string key, float chance, int decimals, string separator = " ") => $"{LocalizationManager.GetLocalizedString(key)}:{separator}{WritePercent(chance, decimals)}";

    private static string WritePercent(float chance, int decimals) => LocalizationManager.GetLocalizedString("percentage_value", (chance * Percent).ToString($"F{decimals}", Localization.Culture));

    private static string Shout(string key, params object?[] tokens) => LocalizationManager.GetLocalizedStringWithPreprocessing(key, TextProcessingMode.AllUpperCase, tokens);
}
