/*
 * Checks one animal and returns a message for each mistake. FindGaps looks for what is missing,
 * FindUseless for what is there but would not work. Both reach weapons and special through the
 * controller template, which may be missing itself; checks that depend on it then pass, so that
 * one gap does not cause a row of follow-up messages. The results are lazy, so the work is done
 * while the caller enumerates them.
 */
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Platform.Texts;

namespace Thicket.Content;

/// <summary>Finds missing texts, pictures and parts of an animal, and weapons and skins that players could not use.</summary>
internal static class AnimalCheck
{
    /// <summary>The shortest cooldown in milliseconds. Less is a mistake, such as a time in seconds.</summary>
    private const int ShortestCooldown = 100;

    public static IEnumerable<string> Find(CharacterObject animal) => FindGaps(animal).Concat(FindUseless(animal));

    /// <summary>The special of the animal; null if its controller has none.</summary>
    public static SkillObject? SpecialOf(CharacterObject animal) =>
        InventoryOf(animal) is var inventory && inventory.Exists() && inventory.HasSpecial ? inventory.SpecialObject : null;

    private static IEnumerable<string> FindGaps(CharacterObject animal)
    {
        // Text fields are found by their attribute, so a new one on CharacterObject is checked
        // without a change here.
        var texts = typeof(CharacterObject).GetProperties().Where(text => text.IsDefined(typeof(TextKeyAttribute), inherit: false) && text.GetValue(animal) is "").Select(static text => text.Name);
        // Either may be null. The list below marks a part as there when its owner is missing:
        // without a template, ControllerTemplate is reported, but no weapon or special.
        var (inventory, special) = (InventoryOf(animal), SpecialOf(animal));
        (string Field, bool IsThere)[] others =
        [
            (nameof(animal.CharIcon), animal.CharIcon.Exists()),
            (nameof(animal.PassiveIcon), animal.PassiveIcon.Exists()),
            (nameof(animal.ControllerTemplate), animal.ControllerTemplate.Exists()),
            (nameof(animal.Voice), animal.Voice.Exists()),
            (nameof(animal.Skins), animal.Skins.Length > 0),
            .. animal.Skins.Select(static skin => ($"name for its skin {skin.Id}", skin.Name.Length > 0)),
            .. animal.Skins.Select(static skin => ($"model for its skin {skin.Id}", skin.Model.Exists())),
            ("special: its controller needs initialInventorySkills", !animal.ControllerTemplate.Exists() || special.Exists()),
            ("picture for its special", !special.Exists() || special.Sprite.Length > 0),
            (nameof(inventory.FirstWeaponBehaviour), !inventory.Exists() || inventory.FirstWeaponBehaviour.Exists()),
            (nameof(inventory.SecondWeaponBehaviour), !inventory.Exists() || inventory.SecondWeaponBehaviour.Exists()),
            (nameof(inventory.ThirdWeaponBehaviour), !inventory.Exists() || inventory.ThirdWeaponBehaviour.Exists()),
        ];
        // Only the first letter is lowered, so CharIcon is reported as "has no charIcon".
        return from field in texts.Concat(others.Where(static other => !other.IsThere).Select(static other => other.Field))
               select Blame(animal, animal.Key, $"The animal \"{animal.Key}\" has no {char.ToLowerInvariant(field[0])}{field[1..]}.");
    }

    /// <summary>
    /// A skin with id 2 in second place is told that it needs the id 1, because places count from
    /// 0.
    /// </summary>
    private static IEnumerable<string> FindUseless(CharacterObject animal)
    {
        // The game finds skins by their place in the list.
        foreach (var (place, skin) in animal.Skins.Index().Where(static skin => skin.Item.Id != skin.Index))
            yield return Blame(animal, skin.Name, $"The skin \"{skin.Name}\" needs the id {place}, and not {skin.Id}: ids count from 0, in the order of the list.");

        var inventory = InventoryOf(animal);
        // Empty weapon slots are dropped by OfType. Within a category the first weapon passes and
        // the later ones are blamed, so three of one category give two messages.
        var weapons = inventory.Exists() ? [inventory.FirstWeaponBehaviour, inventory.SecondWeaponBehaviour, inventory.ThirdWeaponBehaviour] : Array.Empty<BaseSkillBehaviour?>();
        foreach (var weapon in weapons.OfType<BaseSkillBehaviour>().GroupBy(static weapon => weapon.Category).SelectMany(static same => same.Skip(1)))
            yield return Blame(weapon, $"name=\"{weapon.Name}\"", $"\"{weapon.Name}\" needs another category: \"{animal.Key}\" already has a weapon of the category {weapon.Category}.");

        var instinct = CharacterRules.GetPrimalInstinct(animal.Key);
        // Without a template the expected instinct stands in for the list, so the check passes and
        // the missing controller is left to FindGaps. Inactive children count as well.
        string[] instincts = animal.ControllerTemplate.Exists() ? [.. animal.ControllerTemplate.GetComponentsInChildren<PrimalInstinct>(includeInactive: true).Select(static known => known.ID)] : [instinct];
        // The blame points to the first instinct found, or to the animal's key if the controller
        // has none.
        if (!instincts.Contains(instinct))
            yield return Blame(animal, instincts.FirstOrDefault(animal.Key), $"\"{animal.Key}\" needs a primal instinct with the key \"{instinct}\", which players can earn.");

        var special = SpecialOf(animal);
        // A cooldown of 0 is allowed, and so is 100; values from 1 to 99 are blamed, such as a 5
        // that was meant as seconds. A special without cooldowns passes.
        if (special.Exists() && special.ShortValues.GetValueOrDefault(NetworkDataType.Cooldown) is { } cooldowns && cooldowns.Exists(static cooldown => cooldown is > 0 and < ShortestCooldown))
            yield return Blame(special, $"name=\"{special.Name}\"", $"The cooldown of \"{special.Name}\" is in milliseconds, as in 5000.");
    }

    /// <summary>
    /// Null stands both for a missing template and for a template without an inventory, so callers
    /// test the result before using it.
    /// </summary>
    private static GameInventoryController? InventoryOf(CharacterObject animal) =>
        animal.ControllerTemplate.Exists() ? animal.ControllerTemplate.GetComponent<GameInventoryController>() : null;

    /// <summary>
    /// Callers choose a word that belongs to the mistake, such as a key, a skin's name or a name
    /// attribute, to go with the asset's name.
    /// </summary>
    private static string Blame(DataAsset asset, string word, string text) => UnlistedContent.Blame(asset.Name, word, text);
}
