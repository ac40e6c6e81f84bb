/*
 * Turns the numbers of a chest into lines for display, each with the key of an icon, a name and a
 * text for the chance. Summarize merges items with equal chances and works out the chance of at
 * least one from several draws, while List takes finished rates for each kind. Both keep no state
 * and write localized texts at once, so another language needs another call. Icon keys become
 * sprites only when a line's picture properties are read.
 */
using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Metagame.Chests;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Chests;

/// <summary>One possible content of a chest.</summary>
/// <param name="Chance">Empty for a certain content.</param>
/// <param name="Best">The icon of the best rarity; empty if there is only one.</param>
public sealed partial record ChestChance(string Icon, string Name, string Chance, string Best = "")
{
    /// <summary>The key of an explaining text.</summary>
    [Bind, TextKey] public string Tip { get; init; } = "";

    [Dependency] private static partial RewardPictures Pictures { get; }

    [Bind] public Sprite? Picture => Pictures.Find(Icon);
    [Bind] public Sprite? BestPicture => Best.Length > 0 ? Pictures.Find(Best) : null;
    [Bind] public string Text => Name;
    [Bind] public string Percent => Chance;
}

/// <summary>Lists the possible contents of a chest, from the same numbers that the server draws by.</summary>
public static class ChestOdds
{
    /// <summary>
    /// From this chance on, the summary writes no percentage, so 0.996 leaves the field empty. The
    /// same limit decides whether a number of items counts as fixed.
    /// </summary>
    private const float Certain = 0.995f;

    /// <summary>The most important contents, in a few lines.</summary>
    public static IReadOnlyList<ChestChance> Summarize(ChestPopupInfo info)
    {
        var lines = new List<ChestChance>();
        // Coins show their multiplier in place of a chance: 1.5 gives "x1.5", and 1 or less gives
        // nothing.
        if (info.Coins.Max > 0)
            lines.Add(new ChestChance("coin", info.CoinsRange, info.Multiplier > 1 ? $"x{info.Multiplier.ToString("0.##", CultureInfo.InvariantCulture)}" : ""));

        if (info.Gems.Max > 0)
            lines.Add(new ChestChance("gem", info.GemsRange, Write(info.Gems.Chance)));

        if (info.HasToken)
            lines.Add(new ChestChance("char_tag", Localize(info.CharAmount == 1 ? "chest_character_tokens_singular" : "chest_character_tokens_amount", info.CharAmount), Write(info.CharChance)));

        // Items with equal chances share a line.
        foreach (var same in info.ItemChances.Where(static items => items.Amount > 0).GroupBy(static items => items with { Amount = 0 }))
        {
            // The key of the group has its amount set to zero, so amounts must be summed from the
            // members of the group, not read from the key.
            var items = same.Key.MakeRoomFor(info.NewCharChance);
            var (least, most, all) = (same.Sum(static items => items.MinAmount), same.Sum(static items => items.MaxAmount), same.Sum(static items => items.Amount));
            // The cap keeps the base of the power below from becoming negative if the summed
            // chances exceed 1.
            var each = Math.Min(1, ChestItemInfo.All.Sum(items.GetChance));
            // The chance that not all draws miss: with 0.5 for each of 3 draws it is 1 - 0.125,
            // shown as 87.5%.
            var any = 1 - MathF.Pow(1 - each, all);
            var best = items.Rarities.LastOrDefault();
            // Several uncertain draws are worded as possible items. Otherwise the text gives a
            // fixed number, or a range if least and most differ.
            var amount = all > 1 && each < Certain ? LocalizationManager.Pluralize("chest_items_possible", all, tokens: all)
                : least == most ? Localize(most == 1 ? "x_item" : "x_items", most)
                : Localize("chest_amount_item_rarities_range", least, most);
            // Relies on rarities in ascending order: the first gives the main icon and the last
            // the best one. A single rarity is named in the text instead.
            if (best != MetagameRarityType.None)
                lines.Add(new ChestChance(IconOf(items.Rarities[0]), items.Rarities.Count == 1 ? $"{amount}: {NameOf(best)}" : amount, Write(any), items.Rarities.Count == 1 ? "" : IconOf(best)));
        }

        if (info.NewCharChance > 0)
            lines.Add(new ChestChance("icon_new_char", Localize("new_animal"), Write(info.NewCharChance)));

        if (info.PrimalInstinctChance > 0)
            lines.Add(new ChestChance("primal_instinct", Localize("primal_instinct"), Write(info.PrimalInstinctChance)) { Tip = "chest_info_primal_instinct_tooltip" });

        return lines;
    }

    /// <summary>The chance of each kind of content.</summary>
    public static IReadOnlyList<ChestChance> List(ChestPopupInfo info)
    {
        var rate = info.GetDropRate();
        (string Icon, string Name, float Chance)[] all =
        [
            ("coin", Localize("soft"), rate.Coins),
            ("gem", Localize("hard"), rate.Gems),
            ("char_tag", Localize("character_tokens"), rate.AnimalTokens),
            (IconOf(MetagameRarityType.Common), NameOf(MetagameRarityType.Common), rate.CommonItem),
            (IconOf(MetagameRarityType.Rare), NameOf(MetagameRarityType.Rare), rate.RareItem),
            (IconOf(MetagameRarityType.Epic), NameOf(MetagameRarityType.Epic), rate.EpicItem),
            (IconOf(MetagameRarityType.Unique), NameOf(MetagameRarityType.Unique), rate.UniqueItem),
            ("icon_new_char", Localize("new_animal"), rate.NewAnimal),
            ("primal_instinct", Localize("primal_instinct"), rate.PrimalInstinct),
        ];
        // Kinds that cannot drop are left out. Unlike in the summary, a certain content still
        // shows its 100%.
        return [.. all.Where(static entry => entry.Chance > 0).Select(static entry => new ChestChance(entry.Icon, entry.Name, $"{Percent(entry.Chance)}"))];
    }

    private static string Write(float chance) => chance >= Certain ? "" : Percent(chance);

    /// <summary>
    /// Keeps at most two decimals, so 0.125 becomes 12.5, and a tiny chance such as 0.00001 is
    /// written as 0.
    /// </summary>
    internal static string Percent(float chance) => Localize("percentage_value", (Math.Min(1, chance) * 100).ToString("0.##", Localization.Culture));

    private static string IconOf(MetagameRarityType rarity) => $"item_tag_{rarity}".ToLowerInvariant();

    private static string NameOf(MetagameRarityType rarity) => Localize($"chest_chance_info_{rarity}_items".ToLowerInvariant());
}
