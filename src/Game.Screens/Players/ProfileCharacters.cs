using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Animals;
using Game.Screens.Characters;
using Protos;
using MetagamePlayerProfile = Game.Metagame.Players.MetagamePlayerProfile;

namespace Game.Screens.Players;

/// <summary>An animal in a player's collection.</summary>
/// <param name="Character">Null for an animal that this version of the game does not know.</param>
/// <param name="Data">Null for an animal that the player does not have.</param>
/// <param name="Instinct">Null until the instinct is unlocked.</param>
public sealed partial record ProfileCharacter(
    [property: Bind] string Id, [property: Bind] CharacterObject? Character, [property: Bind] DataCharacter? Data, [property: Bind] DataLoadout? Loadout, [property: Bind] bool HasInstinctSlot, [property: Bind] Sprite? Instinct)
{
    /// <summary>Whether the player does not have the animal, so that there are no items to copy.</summary>
    [Bind] public bool IsMissing => Data == null;
}

/// <summary>The heading above a part of the collection.</summary>
/// <param name="Key">Key of the text, which may contain two numbers.</param>
public sealed partial record ProfileHeading(string Key, int Found = 0, int All = 0)
{
    [Bind] public string Title => Localize(Key, Found, All);
}

/// <summary>Lists a player's animals, the strongest first, and below them the missing ones.</summary>
public sealed partial class ProfileCharacters
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial AnimalLooks Looks { get; }

    /// <summary>Returns the animal that the player has selected for matches.</summary>
    public CharacterObject? FindHero(MetagamePlayerProfile profile)
    {
        var (id, owned) = (profile.Account.Inventory.Data.SelectedCharId, FindOwned(profile));
        return (owned.FirstOrDefault(animal => animal.Id == id) ?? owned.FirstOrDefault()) is { } hero ? Looks.Find(hero.Id, hero.ActiveSkin) : null;
    }

    public IReadOnlyList<object> List(MetagamePlayerProfile profile)
    {
        var owned = FindOwned(profile);
        var all = Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects;
        var missing = all.Where(animal => !owned.Exists(one => one.Id == animal.Key)).Select(static animal => new ProfileCharacter(animal.Key, animal, null, null, false, null)).ToArray();
        return
        [
            new ProfileHeading("found_quantity", owned.Count, all.Count),
            .. owned.Select(animal => Describe(profile, animal)),
            .. missing.Length > 0 ? [new ProfileHeading("not_found_char"), .. missing] : Array.Empty<object>(),
        ];
    }

    private static List<DataCharacter> FindOwned(MetagamePlayerProfile profile) =>
        [.. profile.Account.Inventory.Data.Characters.Where(static animal => animal.IsUnlocked).OrderByDescending(static animal => animal.Level).ThenByDescending(static animal => animal.Trophies)];

    private ProfileCharacter Describe(MetagamePlayerProfile profile, DataCharacter animal)
    {
        var (character, upgrade) = (Looks.Find(animal.Id, animal.ActiveSkin), profile.Account.Inventory.Data.CharacterUpgrades.FirstOrDefault(upgrade => upgrade.Id == animal.Id));
        var hasSlot = upgrade is { PrimalInstinctUnlocked: true };
        return new ProfileCharacter(
            animal.Id, character, animal, LoadoutRules.Find(profile.Account, animal.Id) ?? new DataLoadout { CharId = animal.Id }, hasSlot,
            hasSlot && upgrade!.AchievedPrimalInstincts?.Keys.Count > 0 && character.Exists() ? character.CharIcon : null);
    }
}
