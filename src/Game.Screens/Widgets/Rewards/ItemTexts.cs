using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Animals;
using Game.Match.Status;
using Game.Metagame;
using Game.Platform.Texts;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>Describes items to players, with the numbers of the item's level.</summary>
public static partial class ItemTexts
{
    private const float Percent = 100;

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <param name="level">A value below 1 stands for the level at which players get the item.</param>
    /// <param name="animalLevel">The level of its owner, by which damage and shields grow like the owner's health.</param>
    /// <returns>Empty for an item that players cannot get.</returns>
    public static string ItemDescription(MetagameItemConfig itemConfig, string itemKey, int level, int animalLevel)
    {
        if (level < 1)
            level = itemConfig.GetMinLevelByKey(itemKey) ?? 0;

        return level < 1 ? "" : Localize($"item_{itemKey}_desc", [.. LocalizedItemBonuses(itemConfig, itemKey, level, animalLevel)]);
    }

    /// <summary>Describes an item that the player does not own yet, with the numbers for the animal that gets it, or else for the selected one.</summary>
    public static string DescribeNew(Reward item)
    {
        var owner = item.ReceiverChar.Length > 0 ? item.ReceiverChar : Caches.InventoryCache.SelectedCharId;
        return ItemDescription(Caches.Account.Config.ItemConfig, item.Type, level: 0, new MetagameCharacter(Caches.Account, owner).Level);
    }

    /// <summary>The effects of an item as texts, each with its unit.</summary>
    public static IReadOnlyList<string> LocalizedItemBonuses(MetagameItemConfig itemConfig, string itemKey, int level, int animalLevel) =>
        [.. (itemConfig.GetConfigsGameplayItem(itemKey) ?? []).Zip(ItemBonuses(itemConfig, itemKey, level, animalLevel), static (effect, value) => Write(value, effect.UiLocalizedUnitKey))];

    /// <summary>The effects of an item as numbers, rounded for players.</summary>
    public static IReadOnlyList<float> ItemBonuses(MetagameItemConfig itemConfig, string itemKey, int level, int animalLevel) =>
    [
        .. (itemConfig.GetConfigsGameplayItem(itemKey) ?? []).Select(effect =>
        {
            var value = GetItemBonusValue(effect.StatByLevel.ElementAtOrDefault(level - 1), effect.UiTransform);
            return effect is { UiLocalizedNameKey: "damage" or "shield", UiLocalizedUnitKey: "" } ? CharacterObject.GetShownHealth((int)value, animalLevel) : Round(value);
        }),
    ];

    /// <summary>Converts a number of the match into the one that players read.</summary>
    /// <param name="uiTransform">The conversion, such as "mult:100", "div:20" or "tier:cooldown".</param>
    public static float GetItemBonusValue(float originalValue, string uiTransform)
    {
        if (string.IsNullOrWhiteSpace(uiTransform))
            return originalValue;

        var (operation, operand) = uiTransform.Split(':', 2) is [var first, var second] ? (first, second) : (uiTransform, "");
        switch (operation)
        {
            case "mult" or "div":
                if (float.TryParse(operand, CultureInfo.InvariantCulture, out var number))
                    return operation == "mult" ? originalValue * number : originalValue / number;

                Log.Error($"Failed to parse [{operand}] for [{operation}]");
                return originalValue;
            case "tier":
                return GetItemAttributeTierValue(originalValue, operand);
            default:
                Log.Error($"Unknown uiTransform [{uiTransform}]");
                return originalValue;
        }
    }

    private static float GetItemAttributeTierValue(float originalValue, string tierType)
    {
        if (tierType == "cooldown" && Assets.Load<TierConversionOnChange>("UpdateCooldownModifierOnChange") is { } tiers)
            return (1 - tiers.GetValueFromTierTable(originalValue)) * -Percent;

        if (!string.IsNullOrWhiteSpace(tierType))
            Log.Error($"Unknown Tier Type [{tierType}]");

        return originalValue;
    }

    private static float Round(float value) => MathF.Round(value, MathF.Abs(value) < 10 ? 2 : 1);

    /// <summary>A number in its unit.</summary>
    public static string Write(float value, string unitKey)
    {
        switch (unitKey)
        {
            case "percent":
                return Localize("percentage_value", value);
            case "seconds":
                return Localize("second_abbreviation", value);
            case "":
                break;
            default:
                Log.Error($"Unknown unitKey [{unitKey}]");
                break;
        }

        return ValueTexts.Write(value, format: null, Localization.Culture);
    }
}
