/*
 * Judges items in two separate passes. Create returns checks bound to message types, which report
 * mistakes by field number while edited configuration is examined. Find instead reads the loaded
 * ItemConfig asset and compares its skills with the attributes that the items of
 * LocalMetagame.Config define, yielding finished lines of text through Blame. The passes share
 * only the asset database, so either can run without the other.
 */
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Match.Abilities;
using Game.Match.Items;
using Game.Match.Skills;
using Game.Match.Triggers;
using Protos;
using Thicket.Serve;

namespace Thicket.Content;

/// <summary>Finds items without texts or pictures, or with impossible values, and abilities of items that would have no effect.</summary>
internal static partial class ItemCheck
{
    /// <summary>
    /// Compared exactly, including case, so "Add" is a mistake. The same arrays are handed to the
    /// message as the known values.
    /// </summary>
    private static readonly string[] Operations = ["add", "multiply"], Units = ["", "seconds", "percent"];

    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Checks the items themselves.</summary>
    /// <param name="levels">The number of levels of each item.</param>
    public static IReadOnlyList<EditedCheck> Create(int levels, KnownTexts texts) =>
    [
        EditedCheck.Of<ConfigItem>(item => texts.Check(ConfigItem.KeyFieldNumber, $"item_{item.Key}").Concat(texts.Check(ConfigItem.KeyFieldNumber, $"item_{item.Key}_desc"))),
        EditedCheck.Of<ConfigItems>(static config => from same in config.Items.Index().GroupBy(static item => item.Item.Key)
                                                     from item in same.Skip(1)
                                                     select new EditedMistake(ConfigItems.ItemsFieldNumber, $"another item already has the key \"{same.Key}\".") { Entry = $"{item.Index}" }),
        EditedCheck.Of<ConfigItem>(static item => Assets.Main.Contains(item.Key) ? [] : [new EditedMistake(ConfigItem.KeyFieldNumber, $"there is no picture {item.Key}.svg.")]),
        EditedCheck.Of<ConfigItem>(static item => item.Rarity is >= (uint)MetagameRarityType.Common and <= (uint)MetagameRarityType.Legendary ? [] : [new EditedMistake(ConfigItem.RarityFieldNumber, $"a rarity is a number from 1 to 4, and not {item.Rarity}.")]),
        EditedCheck.Of<ConfigItemGameModeConstraint>(static limits => limits.MaxTeamSize != 0 ? [] : [new EditedMistake(ConfigItemGameModeConstraint.MaxTeamSizeFieldNumber, "no mode allows this item, because \"maxTeamSize\" is 0; -1 means no limit.")]),
        EditedCheck.Of<ConfigGameplayItem>(static effect => Operations.Contains(effect.Operation) ? [] : [EditedMistake.Unknown(ConfigGameplayItem.OperationFieldNumber, "operation", effect.Operation, Operations)]),
        EditedCheck.Of<ConfigGameplayItem>(static effect => Units.Contains(effect.UiLocalizedUnitKey) ? [] : [EditedMistake.Unknown(ConfigGameplayItem.UiLocalizedUnitKeyFieldNumber, "unit", effect.UiLocalizedUnitKey, Units)]),
        EditedCheck.Of<ConfigGameplayItem>(effect => effect.UiLocalizedNameKey.Length == 0 ? [] : texts.Check(ConfigGameplayItem.UiLocalizedNameKeyFieldNumber, $"attrib_name_{effect.UiLocalizedNameKey}")),
        EditedCheck.Of<ConfigGameplayItem>(effect => effect.StatByLevel.Count == levels ? [] : [new EditedMistake(ConfigGameplayItem.StatByLevelFieldNumber, $"\"{effect.Attribute}\" needs a value for each of the {levels} levels, and has {effect.StatByLevel.Count}.")]),
    ];

    /// <summary>Checks the listed abilities of items.</summary>
    /// <exception cref="EditedJsonException">The configuration of items is invalid.</exception>
    public static IEnumerable<string> Find()
    {
        // Pools the attributes of all items, so a skill may use a key that any item defines. As
        // this method is an iterator, an invalid configuration throws at the first enumeration,
        // not at the call; enumerate inside the try.
        var existing = LocalMetagame.Config.ConfigItems.Items.SelectMany(static item => item.GameplayConfigs).Select(static effect => effect.Attribute).ToHashSet();
        foreach (var skill in Assets.Load<ItemConfig>()?.ItemSkillObjects ?? [])
        {
            if (!skill.HasRarity(SkillRarity.None))
                yield return Blame(skill, skill.Name, $"\"{skill.Name}\" never runs without rarity=\"None\".");

            // OnSkillReady alone is enough; otherwise both triggers and a graph are needed. With
            // two triggers and no graph, the message asks for an abilityGraph; with a graph and no
            // triggers, for triggers. If both are lacking, it names only the graph.
            if (!skill.OnSkillReady.Exists() && (skill.Triggers.Count == 0 || !skill.AbilityGraph.Exists()))
                yield return Blame(skill, skill.Name, $"\"{skill.Name}\" does nothing without {(skill.AbilityGraph.Exists() ? "triggers" : "an abilityGraph")}.");

            // The cooldown key counts as given too, so graphs may read it without repeating it in
            // the attributeKeys.
            string[] given = [.. skill.AttributeKeys, .. skill.CooldownAttributeKey.Length > 0 ? [skill.CooldownAttributeKey] : Array.Empty<string>()];
            // Except also removes duplicates, so a key that is given twice is reported once.
            string[] unknown = [.. given.Except(existing)];
            foreach (var key in unknown)
                yield return Blame(skill, key, $"No item in items-account.json has the attribute \"{key}\"{ContentProblem.Hint(key, existing)}");

            // A misspelt key would be reported again at graph nodes that spell it correctly, so
            // the graphs wait until the keys are right.
            if (unknown.Length > 0)
                continue;

            // OfType drops a graph that is null, as either may be missing.
            foreach (var graph in new[] { skill.AbilityGraph, skill.OnSkillReady }.OfType<AbilityGraphItem>())
            {
                // Compares with the keys of this skill, not with those of all items: a node that
                // reads "range" is reported if the skill gives only "damage", even if an item
                // defines "range".
                foreach (var key in graph.DataNodes.OfType<AttributeNode>().Select(static node => node.AttributeKey).Except(given))
                    yield return Blame(graph, key, $"\"{key}\" is always 0, because it is not among the attributeKeys of \"{skill.Name}\"{ContentProblem.Hint(key, given)}");
            }
        }
    }

    private static string Blame(DataAsset asset, string word, string text) => $"{Assets.Main.Blame(asset.Name, word, text)}";
}
